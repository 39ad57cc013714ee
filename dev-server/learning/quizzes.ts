import { settings } from '../../src/environments/settings.ts';
import { assessmentKey, decryptField, encryptField } from '../../src/wire/ciphers.ts';
import type { AssessmentSeed, OptionSeed, QuestionSeed } from '../seed/quizzes.ts';
import { daysFromToday, localMoment } from '../times.ts';

const key = assessmentKey(settings.fieldKeyPart);

/** The quiz as players read it, under the key that both ends know. What is empty comes as null. */
export const cipherQuiz = (seed: AssessmentSeed, host: string): string =>
  encryptField(JSON.stringify(quizOf(seed, host)), key);

export const resultTypeOf = ({ result = 'now' }: AssessmentSeed): string =>
  typeof result === 'number' ? 'Delayed' : { now: 'Immediate', never: 'NORESULT', old: '' }[result];

export const declaredOn = ({ result }: AssessmentSeed): Date | undefined =>
  typeof result === 'number' ? daysFromToday(result) : undefined;

export const localTime = (date: Date): string =>
  new Date(date.getTime() - date.getTimezoneOffset() * 60_000).toISOString().slice(0, 19);

export const hasEssay = ({ questions }: AssessmentSeed): boolean =>
  questions.some((question) => 'essay' in question);

/** What the clock counts, and its length: seconds for each question, or else minutes. */
export function timingOf({ clock, result, questions }: AssessmentSeed) {
  if (clock && 'each' in clock)
    return { base: 'fixed', each: clock.each, duration: clock.each * questions.length };
  if (clock && 'mostly' in clock) return { base: 'question level', each: clock.mostly, duration: 0 };
  return { base: result === 'old' ? '' : 'no', each: 0, duration: clock?.minutes ?? 0 };
}

export const passMarkOf = ({ pass = 80 }: AssessmentSeed): number => pass;

const levels = ['Easy', 'Tricky'] as const;
const marksOf = ({ marks = 1 }: QuestionSeed) => marks;
const marksIn = ({ questions }: AssessmentSeed): number =>
  questions.reduce((sum, question) => sum + marksOf(question), 0);
const questionId = ({ id }: AssessmentSeed, index: number) => id * 1000 + index + 1;
const optionId = (question: number, index: number) => question * 100 + index + 1;
const categoryId = ({ id, categories = {} }: AssessmentSeed, name = '') =>
  id * 100 + 1 + Object.keys(categories).indexOf(name);
const levelId = ({ id }: AssessmentSeed, level: (typeof levels)[number]) =>
  id * 100 + 91 + levels.indexOf(level);

function quizOf(seed: AssessmentSeed, host: string) {
  const { moves = 'freely', shuffled = false, report = false, categories } = seed;
  const { base, each, duration } = timingOf(seed);
  const declared = declaredOn(seed);
  const showComplexity = seed.questions.some(({ level }) => level);
  return {
    id: seed.id,
    name: seed.name,
    description: seed.text,
    IsCertificate: !!seed.certificate,
    config: {
      allowBack: moves === 'freely',
      allowReview: moves === 'freely',
      autoMove: moves === 'by itself',
      duration: base === 'fixed' ? duration / 60 : duration,
      pageSize: seed.page ?? 1,
      requiredAll: false,
      shuffleQuestions: shuffled,
      shuffleOptions: shuffled,
      showClock: !!seed.clock,
      showPager: true,
      passingScore: passMarkOf(seed),
      totalScore: marksIn(seed),
      scoreDisplayType: seed.counts ?? 'Highest Score',
      scoreCalculationType: 'Percentage',
      assessmentPassFeedBack: seed.passed ?? 'Well done. Your result is on your record.',
      assessmentFailFeedBack: seed.failed ?? 'Not yet. Look at the topic once more, then try again.',
      lockOnNoOfAttempt: seed.attempts ?? 0,
      assessmentActive: true,
      template: 'Default',
      attemptHistory: [],
      isShowReport: report,
      displayShowReport: report,
      LinearMode: moves === 'in line',
      assessmenttype: hasEssay(seed) ? 'subjective' : 'objective',
      displayResultType: resultTypeOf(seed) || null,
      assessmentQuestiontime: each,
      isTimeBaseAssessment: !!seed.clock,
      resultDateAndTime: declared ? localMoment(declared) : null,
      TimeBaseAssessment: base || null,
      categoryGrouping: !!categories,
      categories: [
        ...Object.entries(categories ?? {}).map(([name, cutOff], index) => ({
          id: categoryId(seed, name),
          name,
          sequence: index + 1,
          categoryOrComplexity: 'Category',
          cutOff,
        })),
        ...(showComplexity ? levels : []).map((name, index) => ({
          id: levelId(seed, name),
          name,
          sequence: 91 + index,
          categoryOrComplexity: 'Complexity',
          cutOff: 0,
        })),
      ],
      showCategory: !!categories,
      showCategoryCutOff: Object.values(categories ?? {}).some(Boolean),
      showComplexity,
      instruction: encodeURIComponent(passMarkOf(seed) ? instructions : instructions.replace(passLine, '')),
    },
    questions: seed.questions.map((question, index) => questionRecord(seed, question, index, host)),
  };
}

const passLine = '<li>You pass with {{assess_passing_percentage}} %.</li>\n';
// Players fill these in, and take out the lines that don't fit, by their exact text.
const instructions = `<ul>
<li>Questions: {{assess_totalquestions}}</li>
${passLine}<li>The total duration of the Assessment is {{assess_duration}} minutes.</li>
<li>You will be awarded with certificate on passing the Assessment.</li>
<li>Your answers are kept while you work: when the page was closed, you go on where you stopped.</li>
<li>The cross at the top hands in what you have.</li>
</ul>`;

function questionRecord(seed: AssessmentSeed, question: QuestionSeed, index: number, host: string) {
  const id = questionId(seed, index);
  const { type, options } = answersOf(question, index);
  const [file, name] = question.attachment ?? [];
  return {
    id,
    name: question.ask,
    questionTypeId: type,
    // Without its protocol, which the pictures of answers have: servers send both.
    questionimage: question.show ? host + question.show : null,
    options: options.map(({ picture, ...option }, place) => ({
      id: optionId(id, place),
      questionId: id,
      isAnswer: false,
      attachment: null,
      IsAllowDownload: false,
      optionAttachName: null,
      answerList: null,
      imgUrl: picture ? `http://${host}${picture}` : null,
      ...option,
      ...('pairs' in question &&
        option.isLeft && {
          answerList: options.flatMap((other, at) =>
            other.name === question.pairs[option.name] ? [optionId(id, at)] : [],
          ),
        }),
    })),
    shuffleOptions: !question.inOrder,
    score: marksOf(question),
    columnType: options.some(({ picture }) => picture) ? 2 : 1,
    attachment: file ? `${host}${file}` : null,
    questionAttachName: name ?? null,
    IsAllowDownload: !!file,
    Question_minLength: ('essay' in question && question.shortest) || 0,
    Question_maxLength: ('essay' in question && question.longest) || 0,
    Question_time: question.seconds ?? 0,
    categoryId: question.category ? categoryId(seed, question.category) : 0,
    complexityId: question.level ? levelId(seed, question.level) : 0,
  };
}

type Option = {
  readonly name: string;
  readonly isAnswer?: boolean;
  readonly picture?: string;
  readonly isLeft?: boolean;
  /** Texts that count in this field. */
  readonly answerList?: readonly (string | number)[];
};

const choice = (option: OptionSeed, isAnswer: boolean): Option =>
  typeof option === 'string' ? { name: option, isAnswer } : { name: option[0], picture: option[1], isAnswer };

/** In the order in which they are shown: right answers stand first only in the seed. */
function answersOf(question: QuestionSeed, index: number): { type: number; options: readonly Option[] } {
  if ('one' in question)
    return {
      type: 1,
      options: turned(
        question.one.map((option, place) => choice(option, place === 0)),
        question.inOrder ? 0 : index,
      ),
    };
  if ('right' in question)
    return {
      type: 2,
      options: turned(
        [
          ...question.right.map((option) => choice(option, true)),
          ...question.wrong.map((option) => choice(option, false)),
        ],
        question.inOrder ? 0 : index,
      ),
    };
  if ('typed' in question)
    return {
      type: 3,
      options: Object.entries(question.typed).map(([name, answerList]) => ({
        name,
        isAnswer: true,
        answerList,
      })),
    };
  if ('pairs' in question)
    return {
      type: 4,
      options: [
        ...Object.keys(question.pairs).map((name) => ({ name, isLeft: true, isAnswer: true })),
        ...turned([...new Set(Object.values(question.pairs))], 1).map((name) => ({ name, isLeft: false })),
      ],
    };
  return { type: question.essay === 'answer' ? 5 : 6, options: [{ name: '', isAnswer: true }] };
}

const turned = <T>(list: readonly T[], by: number): readonly T[] => {
  const start = list.length - (by % list.length);
  return [...list.slice(start), ...list.slice(0, start)];
};

/** An answered question of a submission. Typed and matched answers come only with quizzes that a person marks. */
export type SentAnswer = {
  readonly questionId: number;
  readonly selectedOptionID: string;
  readonly option: readonly SentOption[];
};
type SentOption = { readonly id: number; readonly otherValue?: unknown };

export type Marks = { readonly percent: number; readonly reachesCutOffs: boolean };

/** The server marks for itself. What was typed or matched it reads in the saved attempt, where the submission lacks it. */
export function markQuiz(seed: AssessmentSeed, answers: readonly SentAnswer[], activity: string): Marks {
  const saved = savedOptions(activity);
  const marks = seed.questions.map((question, index) => {
    const id = questionId(seed, index);
    const answer = answers.find(({ questionId }) => Number(questionId) === id);
    const options = answer?.option.length ? answer.option : (saved.get(id) ?? []);
    const isRight = !!answer && isRightAnswer(question, index, id, answer.selectedOptionID, options);
    return { category: question.category, worth: marksOf(question), got: isRight ? marksOf(question) : 0 };
  });
  const percentOf = (some: typeof marks) => {
    const worth = some.reduce((sum, one) => sum + one.worth, 0);
    return worth ? Math.round((some.reduce((sum, one) => sum + one.got, 0) * 100) / worth) : 0;
  };
  return {
    percent: percentOf(marks),
    reachesCutOffs: Object.entries(seed.categories ?? {}).every(
      ([name, cutOff]) => percentOf(marks.filter(({ category }) => category === name)) >= cutOff,
    ),
  };
}

function savedOptions(activity: string): ReadonlyMap<number, readonly SentOption[]> {
  const text = activity && decryptField(activity, key);
  if (!text) return new Map();
  const { quiz } = JSON.parse(text) as {
    quiz: { questions: readonly { id: number; options: readonly SentOption[] }[] };
  };
  return new Map(quiz.questions.map(({ id, options }) => [Number(id), options]));
}

function isRightAnswer(
  question: QuestionSeed,
  index: number,
  id: number,
  selected: string,
  options: readonly SentOption[],
): boolean {
  if ('essay' in question) return false;
  const own = answersOf(question, index).options.map((option, place) => ({
    ...option,
    id: optionId(id, place),
  }));
  const given = (option: number) => options.find((one) => Number(one.id) === option)?.otherValue;
  if ('typed' in question)
    return own.every(({ id, answerList }) => answerList?.map(plain).includes(plain(given(id))));
  if ('pairs' in question)
    return own
      .filter(({ isLeft }) => isLeft)
      .every(({ id, name }) => {
        const placed = (given(id) ?? []) as readonly { readonly selectedId: number | string }[];
        const counterpart = own.find((other) => !other.isLeft && other.name === question.pairs[name]);
        return placed.length === 1 && Number(placed[0]?.selectedId) === counterpart?.id;
      });
  const right = own.filter(({ isAnswer }) => isAnswer).map(({ id }) => String(id));
  const chosen = selected.split(',').filter(Boolean);
  return chosen.length === right.length && right.every((one) => chosen.includes(one));
}

const plain = (value: unknown) =>
  String(value ?? '')
    .toLowerCase()
    .replace(/[\s,.]+/g, ' ')
    .trim();
