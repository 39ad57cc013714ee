import { reader, type Catalogue, type PathSeed, type StepSeed } from './catalogue.ts';

const subjects = [
  'Forklift',
  'Galley',
  'Ferry deck',
  'Ticket desk',
  'Cold store',
  'Crane',
  'Pilot boat',
  'Customs',
  'Night shift',
  'Marina',
];
const themes = [
  'basics',
  'refresher',
  'safety drill',
  'checklist',
  'good habits',
  'first day',
  'in winter',
  'paperwork',
  'emergencies',
  'for leads',
];
const levels = ['Beginner', 'Intermediate', 'Advanced'] as const;
const pick = <T>(list: readonly T[], n: number) => list[n % list.length] as T;

export const firstOfMany = 20_001;

/** Courses one after the other, and in the middle of them what else there is. */
const longPath = (id: number, courses: number, inner?: StepSeed): PathSeed => {
  const steps = Array.from({ length: courses }, (_, n): StepSeed => ({
    step: 'VORODEING',
    course: firstOfMany + n,
    condition: 'COMPLETED',
  }));
  return {
    id,
    name: id > firstOfMany ? 'A corner of the harbour' : 'Everything about the harbour',
    text: 'For people with patience.',
    due: 300,
    expires: 365,
    certificate: true,
    inner: id > firstOfMany,
    steps: inner ? steps.toSpliced(courses / 2, 0, inner) : steps,
  };
};

/** 150 topics with 2,000 courses, to see whether screens stay quick. */
export const manyCourses: Catalogue = {
  skillColours: { 'Safety at work': '#b0533d', Leadership: '#705b8c' },
  topics: Array.from({ length: 150 }, (_, n) => ({
    id: 10_001 + n,
    name: `${pick(subjects, n)}, berth ${1 + Math.floor(n / subjects.length)}`,
    text: 'What everybody who works here should know.',
  })),
  courses: Array.from({ length: 2000 }, (_, n) => ({
    id: firstOfMany + n,
    topic: 10_001 + (n % 150),
    name: `${pick(subjects, n % 150)} ${pick(themes, Math.floor(n / 150))} ${1 + Math.floor(n / 1500)}`,
    text: 'A short course with a question at the end.',
    play: reader,
    minutes: 5 + (n % 40),
    level: pick(levels, n),
    mandatory: n % 3 === 0,
    expired: n % 17 === 0,
    skills: n % 4 ? undefined : [n % 8 ? 'Leadership: basic' : 'Safety at work: basic'],
    cards: ['Look first, then lift.'],
  })),
  paths: [
    longPath(firstOfMany, 180, { step: 'LEARNINGPATH', path: firstOfMany + 1, condition: 100 }),
    longPath(firstOfMany + 1, 10, { step: 'LEARNINGPATH', path: firstOfMany + 2, condition: 100 }),
    longPath(firstOfMany + 2, 8),
  ],
  assessments: Array.from({ length: 600 }, (_, n) => ({
    id: firstOfMany + n,
    topic: 10_001 + (n % 150),
    name: `${pick(subjects, n % 150)} ${pick(themes, Math.floor(n / 150))}: test`,
    text: n ? 'Ten questions on what matters.' : 'Three hundred questions for people with patience.',
    mandatory: n % 3 === 0,
    questions: Array.from({ length: n ? 10 : 300 }, (_, question) => ({
      ask: `${1 + question}. What comes first at the ${pick(subjects, question).toLowerCase()}?`,
      one: ['Look', 'Lift', 'Leave', 'Wait'],
    })),
  })),
};
