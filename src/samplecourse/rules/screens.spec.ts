/*
 * Checks the rules behind single screens: narration cues, drawn questions, answers, names,
 * progress rings, sorting and the reading of user agents. Most tables pass plain values and
 * compare the result. The cue test differs, since its clock keeps its place between calls and the
 * order of the seconds matters. Chance is replaced by fixed picks, which makes each draw
 * predictable.
 */
import { expect, it } from 'vitest';
import { drawn, isRightAnswer, nameOnCertificate } from './assessment.ts';
import { cueClock } from './cues.ts';
import { quarterTurns } from './ring.ts';
import { isSorted, placed } from './sorting.ts';
import { browserName, systemName } from './system.ts';

it('runs each cue once and in order, also those that a stalled sound has jumped over', () => {
  const run: number[] = [];
  const follow = cueClock([1, 5, 7, 8].map((second) => [second, () => run.push(second)]));
  // Repeated seconds must not run a cue again, and second 3 lies before the next cue at 5.
  [0, 0, 1, 1, 3].forEach(follow);
  expect(run).toEqual([1]);
  follow(7);
  expect(run).toEqual([1, 5, 7]);
  // Infinity reaches whatever cues are left, here only 8; the second call finds none.
  follow(Infinity);
  follow(Infinity);
  expect(run).toEqual([1, 5, 7, 8]);
});

it('draws every value once, at the places that chance names', () => {
  expect(drawn([1, 2, 3, 4], (_, last) => last)).toEqual([4, 3, 2, 1]);
  // Picks place 1 while two or more values remain: 2, 3 and 4 leave in turn, then `Math.min` falls
  // back to place 0 for the 1.
  expect(drawn([1, 2, 3, 4], (first, last) => Math.min(first + 1, last))).toEqual([2, 3, 4, 1]);
});

it.each([
  [['Option1'], 'Option1', true],
  [['option1'], 'Option1', true],
  [['Option2'], 'Option1', false],
  [['Option2', 'Option1'], 'Option1,Option2', true],
  [['Option1'], 'Option1,Option2', false],
  [['Option1', 'Option2', 'Option3'], 'Option1,Option2', false],
])('judges %j against "%s" as %s', (ticked, answers, right) => {
  expect(isRightAnswer(ticked, answers)).toBe(right);
});

// A comma in first place does not split the name, so ", Amara" is printed unchanged.
it.each([
  ['Okafor, Amara', 'Amara Okafor'],
  ['Amara', 'Amara'],
  [', Amara', ', Amara'],
  ['', 'You'],
])('prints the name "%s" as "%s"', (name, printed) => {
  expect(nameOnCertificate(name)).toBe(printed);
});

// 2.8 is cut to 2, which gives -90 + 2 * 3.6 = -82.8. 100 stays in the fourth quarter and turns it
// fully to 0, because there is no fifth.
it.each([
  [0, [-90]],
  [2.8, [-82.8]],
  [50, [0, 0, -90]],
  [100, [0, 0, 0, 0]],
  [101, []],
])('draws %d percent of a ring', (percent, turns) => {
  expect(quarterTurns(percent)).toEqual(turns);
});

// A zone has room for two. In the exchange, 4 enters the full zone [2, 5] and the older 2 moves to
// the zone that 4 left. Item 3 comes from no zone, so there is no place to send the oldest item to
// and the result is undefined.
it.each([
  ['into a free place', [[1], [2, 5], []], 4, 0, [[1, 4], [2, 5], []]],
  ['from one zone to another', [[1, 4], [2], []], 4, 1, [[1], [2, 4], []]],
  ['in exchange for the oldest of a full zone', [[1, 4], [2, 5], []], 4, 1, [[1, 2], [5, 4], []]],
  ['back where it was', [[1, 4], [], []], 1, 0, [[4, 1], [], []]],
  ['not from outside into a full zone', [[1, 4], [], []], 3, 0, undefined],
])('places an item %s', (_, zones, item, target, expected) => {
  expect(placed(zones, item, target)).toEqual(expected);
});

it('takes a sorting as right in any order, and as wrong with a place empty', () => {
  // The answers must be in ascending order, as only the placed items are sorted before the
  // comparison.
  const answers = [
    [1, 4],
    [2, 5],
  ];
  expect(
    isSorted(
      [
        [4, 1],
        [2, 5],
      ],
      answers,
    ),
  ).toBe(true);
  expect(isSorted([[4, 1], [2]], answers)).toBe(false);
});

const chrome = (more: string) => `Mozilla/5.0 (${more}) AppleWebKit/537.36 (KHTML, like Gecko) `;

// Agents that name several browsers or systems test the order of the checks: Edge and Opera also
// say Chrome, Android also says Linux, and the iPhone also says Mac OS X. The iPhone row names no
// known browser and so falls back to `appName` and `appVersion`.
it.each([
  [chrome('Windows NT 10.0; Win64; x64') + 'Chrome/120.0 Safari/537.36', 'Chrome 120', 'Windows 10'],
  [
    chrome('Linux; Android 10; wv') + 'Version/4.0 Chrome/83.0 Mobile Safari/537.36',
    'Chrome 83',
    'Android 10',
  ],
  [chrome('X11; Linux x86_64') + 'Chrome/94.0 Safari/537.36 Edg/94.0.992.50', 'Edge 94', 'Linux unknown'],
  [chrome('X11; Linux x86_64') + 'Chrome/94.0 Safari/537.36 OPR/80.0', 'Opera 80', 'Linux unknown'],
  ['Mozilla/5.0 (Windows NT 6.1; Trident/7.0; rv:11.0) like Gecko', 'IE 11', 'Windows 7'],
  ['(Macintosh; Intel Mac OS X 10_15_7) Version/14.0.3 Safari/605', 'Safari 14', 'Mac OS X 10_15_7'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 14_4 like Mac OS X) Mobile/15E148', 'Netscape 5.0 -?', 'iOS 14.4.0'],
])('reads %s', (userAgent, browser, system) => {
  expect(browserName({ userAgent, appName: 'Netscape', appVersion: '5.0' })).toBe(browser);
  expect(systemName(userAgent)).toBe(system);
});
