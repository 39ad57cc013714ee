import { type Id, sameId } from '../courses/course';
import type { Matched, QuizOption, QuizQuestion } from './quiz';

export type QuestionKind = 'one' | 'several' | 'text' | 'essay' | 'matching' | 'unknown';

/** How a question is answered; "unknown" for one that lacks what it takes. */
export function kindOf({ questionTypeId, options }: QuizQuestion): QuestionKind {
  if (!options.length) return 'unknown';
  const kind = ({ 1: 'one', 2: 'several', 3: 'text', 5: 'essay', 6: 'essay' } as const)[questionTypeId];
  if (kind) return kind;
  return [true, false].every((side) => optionsOfSide(options, side).length) ? 'matching' : 'unknown';
}

/** A person has to mark it. */
export const isEssay = ({ questionTypeId }: QuizQuestion): boolean => [5, 6].includes(Number(questionTypeId));

export const withChoice = (question: QuizQuestion, chosen: Id): QuizQuestion =>
  withOptions(question, (option) => {
    const selected = sameId(option.id, chosen);
    return { ...option, selected, otherValue: selected ? option.id : '' };
  });

export const withTick = (question: QuizQuestion, ticked: Id, isTicked: boolean): QuizQuestion =>
  withOptions(question, (option) => ({
    ...option,
    selected: sameId(option.id, ticked) ? isTicked : !!option.selected,
  }));

/** `count` is the number of its characters without blanks. */
export const withText = (question: QuizQuestion, typed: Id, text: string, count: number): QuizQuestion =>
  withOptions(question, (option) => {
    const isMeant = sameId(option.id, typed);
    const otherValue = isMeant ? text : option.otherValue;
    return {
      ...option,
      otherValue,
      selected: !!String(otherValue ?? '').trim(),
      ...(isMeant && { answerCurrentLength: count }),
    };
  });

export const matchesOf = ({ otherValue }: QuizOption): readonly Matched[] =>
  Array.isArray(otherValue) ? (otherValue as readonly Matched[]) : [];

export const optionsOfSide = (options: readonly QuizOption[], isLeft: boolean): readonly QuizOption[] =>
  options.filter((option) => option.isLeft === isLeft);

/** Where there are fewer counterparts than things to match, some of them belong to more than one. */
export const isReusable = ({ options }: QuizQuestion): boolean =>
  optionsOfSide(options, false).length < optionsOfSide(options, true).length;

/**
 * Lays a counterpart on an option of the left side. It leaves the place where it lay before; one that may be used again
 * leaves only the place from which it was taken.
 */
export function withMatch(question: QuizQuestion, place: Id, counterpart: Id, from?: Id): QuizQuestion {
  const leaves = ({ id }: QuizOption) =>
    !sameId(id, place) && (!isReusable(question) || (from !== undefined && sameId(id, from)));
  const options = question.options.map((option) => {
    if (leaves(option)) return without(option, counterpart);
    if (!sameId(option.id, place) || lies(option, counterpart)) return option;
    return { ...option, selected: true, otherValue: [...matchesOf(option), { selectedId: counterpart }] };
  });
  return { ...question, options, answered: true };
}

export const withoutMatch = (question: QuizQuestion, place: Id, counterpart: Id): QuizQuestion => {
  const options = question.options.map((option) =>
    sameId(option.id, place) ? without(option, counterpart) : option,
  );
  return { ...question, options, answered: options.some((option) => matchesOf(option).length) };
};

/** Whether exactly the right options were chosen. Nobody selects the counterparts of a matching question. */
export const isCorrect = (question: QuizQuestion): boolean =>
  (kindOf(question) === 'matching' ? optionsOfSide(question.options, true) : question.options).every(
    (option) => fits(question, option) ?? !!option.selected === !!option.isAnswer,
  );

/** Whether what was typed or matched is among what the quiz names as right, where it does so. */
function fits(question: QuizQuestion, option: QuizOption): boolean | undefined {
  const right = rightOnes(question, option);
  if (!right.length) return undefined;
  if (kindOf(question) === 'text') return right.map(plain).includes(plain(option.otherValue));
  const ids = matchesOf(option).map(({ selectedId }) => String(selectedId));
  return ids.length === right.length && right.every((id) => ids.includes(String(id)));
}

/** Texts to type, or counterparts to lay here. Servers use the list for other things too: then it says nothing. */
function rightOnes(question: QuizQuestion, { answerList }: QuizOption): readonly Id[] {
  const kind = kindOf(question);
  const others = optionsOfSide(question.options, false);
  const isRightOne = (one: unknown) =>
    kind === 'text'
      ? typeof one === 'string'
      : kind === 'matching' && others.some(({ id }) => sameId(id, one as Id));
  return Array.isArray(answerList) && answerList.every(isRightOne) ? answerList : [];
}

const plain = (text: unknown) =>
  String(text ?? '')
    .toLowerCase()
    // Phones type these by themselves.
    .replace(/[‘’]/g, "'")
    .replace(/[“”„]/g, '"')
    .replace(/[\s,.]+/g, ' ')
    .trim();

/** "A" for 0, "AA" for 26. */
export const letterOf = (position: number): string =>
  (position > 25 ? letterOf(Math.floor(position / 26) - 1) : '') + String.fromCharCode(65 + (position % 26));

/** What an option says, without its markup. */
export const textOf = (option?: QuizOption): string =>
  new DOMParser().parseFromString(option?.name ?? '', 'text/html').body.textContent.trim();

/** The learner's answer, or the right one, as a part of a sentence. Empty where there is none to tell. */
export function answerIn(question: QuizQuestion, which: 'own' | 'right'): string {
  const { options } = question;
  const isOwn = which === 'own';
  const kind = kindOf(question);
  const nameOf = (id: Id) => textOf(options.find((option) => sameId(option.id, id)));
  const parts = options.flatMap((option, index): string | string[] => {
    const { isAnswer, isLeft, otherValue, selected } = option;
    const text = textOf(option);
    if (kind === 'one' || kind === 'several')
      return (isOwn ? selected : isAnswer) ? isolated(letterOf(index) + (text && ` (${text})`)) : [];
    const typed = isOwn ? selected && otherValue : rightOnes(question, option)[0];
    if (kind === 'text') return typed ? isolated(String(typed)) : [];
    if (kind !== 'matching' || !isLeft) return [];
    const ids = isOwn ? matchesOf(option).map(({ selectedId }) => selectedId) : rightOnes(question, option);
    return ids.map((id) => `${isolated(text)}: ${isolated(nameOf(id))}`);
  });
  return parts.join(kind === 'matching' ? '; ' : ', ');
}

/** The text keeps its own direction of writing inside another one. */
const isolated = (text: string): string => `\u2068${text}\u2069`;

const lies = (option: QuizOption, counterpart: Id) =>
  matchesOf(option).some(({ selectedId }) => sameId(selectedId, counterpart));

function without(option: QuizOption, counterpart: Id): QuizOption {
  if (!lies(option, counterpart)) return option;
  const otherValue = matchesOf(option).filter(({ selectedId }) => !sameId(selectedId, counterpart));
  return { ...option, otherValue, selected: !!otherValue.length };
}

function withOptions(question: QuizQuestion, change: (option: QuizOption) => QuizOption): QuizQuestion {
  const options = question.options.map(change);
  return { ...question, options, answered: options.some(({ selected }) => selected) };
}
