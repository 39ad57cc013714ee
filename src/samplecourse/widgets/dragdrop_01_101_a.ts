/*
 * An exercise: six items are dragged into three zones of two. A course page that wants it loads this script after its
 * own, puts the exercise's markup into the content area and calls `DragDrop_01_101_a`.
 */

const SORTING_ITEMS = '.dragDiv_01_101_a';
const SORTING_SUBMIT = '.SubmitBtn_01_101_a';
const SORTING_RETRY = '.TryBtn_01_101_a';
const SORTING_SOLUTION = '.SolutionBtn_01_101_a';
const SORTING_FEEDBACK = '.FeedBackSec_01_101_a';

/** Item numbers by zone, and how they should be. */
var userArray: import('../rules/sorting.ts').Zones = [[], [], []];
const correctAnswerArray = [
  [1, 4],
  [2, 5],
  [3, 6],
];
var countOfDrops = 0;
var attempts = 0;
var allCorrectAnswer = true;

function DragDrop_01_101_a(): void {
  attempts = 0;
  showWithContent('#drop_1, #drop_2, #drop_3, #drop_4, #drop_5, #drop_6');
  hide('.tickMark_01_101_a');
  addClass('.drop_div_01_101_a', 'fadeIn_ani');
  createDnD_01_101_a();
}

/** Lets the learner drag, with every zone empty. */
function createDnD_01_101_a(): void {
  userArray = [[], [], []];
  allCorrectAnswer = true;
  countOfDrops = 0;
  setUsable(SORTING_SUBMIT, false);
  setStyle(SORTING_ITEMS, { cursor: 'pointer', touchAction: 'none' });
  relisten(SORTING_ITEMS, 'pointerdown', dragSortingItem);
}

function dragSortingItem(start: PointerEvent): void {
  const item = start.currentTarget as HTMLElement;
  const from = item.getBoundingClientRect();
  const area = all('.DragDropArea_01_101_a')[0].getBoundingClientRect();
  const within = (distance: number, least: number, most: number) => Math.min(Math.max(distance, least), most);
  start.preventDefault();
  item.setPointerCapture(start.pointerId);
  setStyle(item, { transition: 'none', zIndex: '1' });
  relisten(item, 'pointermove', ({ clientX, clientY }) => {
    const x = within(clientX - start.clientX, area.left - from.left, area.right - from.right);
    const y = within(clientY - start.clientY, area.top - from.top, area.bottom - from.bottom);
    setStyle(item, { transform: `translate(${x}px, ${y}px)` });
  });
  relisten(item, 'pointerup', () => {
    endSortingDrag(item);
    const zone = all('.dropDiv_01_101_a').find((zone) => overlap(item, zone) && checkOnDrop(item, zone));
    if (!zone) setStyle(item, { transition: 'transform 1s', transform: '' });
  });
  relisten(item, 'pointercancel', () => {
    endSortingDrag(item);
    setStyle(item, { transform: '' });
  });
}

function endSortingDrag(item: HTMLElement): void {
  unlisten(item, 'pointermove pointerup pointercancel');
}

function overlap(one: HTMLElement, other: HTMLElement): boolean {
  const [a, b] = [one.getBoundingClientRect(), other.getBoundingClientRect()];
  return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}

/** Places an item where it was dropped; false when the zone has no room for it. */
function checkOnDrop(item: HTMLElement, zone: HTMLElement): boolean {
  const [number, target] = [item, zone].map(({ id }) => Number(id.split('_')[1]));
  const zones = Rules.placed(userArray, number, target - 1);
  if (!zones) return false;
  countOfDrops += 1;
  userArray = zones;
  laySortingItems(zones);
  setStyle(item, {
    transform: '',
    zIndex: '0',
    position: 'relative',
    left: '3px',
    top: '4px',
    marginBottom: '7px',
  });
  showWithContent(`.shadow_${target}_01_101_a`);
  checkSubmit_01_101_a();
  return true;
}

/** Moves each item that lies elsewhere into its zone. */
function laySortingItems(zones: typeof userArray): void {
  zones.forEach((items, n) => {
    for (const item of items)
      if (!document.querySelector(`#drop_${n + 1} #drag_${item}`)) swapObjects_01_101_a(n + 1, item);
  });
}

/** Moves the element of an item into a zone. */
function swapObjects_01_101_a(zone: number, item: number): void {
  const element = all(`#drag_${item}`)[0];
  setStyle(element, { transform: '' });
  removeClass(element, 'fadeIn_ani');
  all(`#drop_${zone}`)[0].append(element);
}

/** Submit opens when every item has its place. */
function checkSubmit_01_101_a(): void {
  if (userArray.flat().length === 6) armSortingControl(SORTING_SUBMIT, submitSorting);
}

/** A control whose label moves aside a little while a mouse points at it. */
function armSortingControl(control: string, run: () => void): void {
  const nudge = (distance: string) => () =>
    setStyle(`${control} span`, { transition: 'transform 0.3s ease', transform: `translateX(${distance})` });
  setUsable(control, true);
  relisten(control, 'mouseenter', nudge('10px'));
  relisten(control, 'mouseleave', nudge('0'));
  relisten(control, 'click', run);
}

function submitSorting(): void {
  attempts += 1;
  allCorrectAnswer = Rules.isSorted(userArray, correctAnswerArray);
  hide(`.iText_2_01_101_a, ${SORTING_SUBMIT}`);
  setUsable(SORTING_SUBMIT, false);
  show('.tickMark_01_101_a, .overlay_30');
  setStyle(SORTING_ITEMS, { boxShadow: '0px 0px 4px 3px rgba(226, 29, 55, 0.5)' });

  const [first, right] = [attempts === 1, allCorrectAnswer];
  const message = right ? '.correct_feed' : first ? '.incorrect_feed' : '.incorrect_feed2';
  hide('.correct_feed, .incorrect_feed, .incorrect_feed2');
  show(`${SORTING_FEEDBACK}, ${message}`);
  addClass(message, 'feedback_box_ani');
  show(right ? '.overlay_06_20' : '.overlay_01_20');
  if (!right || !first) show('.overlay_01_101_a');
  if (!right) {
    const control = first ? SORTING_RETRY : SORTING_SOLUTION;
    show(control);
    armSortingControl(control, first ? reset_01_101_a : showSolution_01_101_a);
  }
  playFeedback(`010101-101-a/010101-101-a_${right ? 1 : first ? 2 : 3}`, () => {
    hide('.overlay_01_101_a');
    if (right) blinkEnableMyNextButton();
  });
}

/** Back to the start for the second attempt. The items that were wrong make their way back. */
function reset_01_101_a(): void {
  setMarkup('.template-container .content', template);
  hide('.lady1_01_101_a, .speechbubble1_01_101_a, .dotted_whiteimg, .box1_01_101_a');
  hide(
    `${SORTING_FEEDBACK}, ${SORTING_FEEDBACK} > *, ${SORTING_SOLUTION}, ${SORTING_RETRY}, .overlay_01_101_a`,
  );
  setStyle('.dotted_yellowimg', { transform: 'translate3d(-480px, -120px, 0) scale(1)' });
  createDnD_01_101_a();
  correctAnswerArray.forEach((items, n) =>
    items.forEach((item) => {
      const place = all(`#drag_${item}`)[0].parentElement?.id.split('_')[1];
      if (place && Number(place) !== n + 1) addClass(`#drag_${item}`, `anim${item}_${place}_${n + 1}`);
    }),
  );
}

function showSolution_01_101_a(): void {
  unlisten('.audioPlayer', 'timeupdate ended error');
  clearAudio();
  hide(`${SORTING_FEEDBACK}, .itext_01_101_a, ${SORTING_SOLUTION}, ${SORTING_SUBMIT}, ${SORTING_RETRY}`);
  show('.overlay_01_101_a');
  blinkEnableMyNextButton();
  laySortingItems(correctAnswerArray);
}
