interface StepKind {
  /** Translation key. */
  readonly name: string;
  readonly icon: string;
}

const KINDS: Readonly<Record<string, StepKind | undefined>> = {
  VORODEING: { name: 'STEPCOURSE', icon: 'book' },
  ASSESSMENT: { name: 'STEPASSESSMENT', icon: 'test' },
  TMS: { name: 'STEPTRAINING', icon: 'people' },
  LIBRARY: { name: 'STEPDOCUMENT', icon: 'shelf' },
  SURVEY: { name: 'STEPSURVEY', icon: 'talk' },
  ASSIGNMENT: { name: 'STEPASSIGNMENT', icon: 'file' },
  LEARNINGPATH: { name: 'STEPPATH', icon: 'route' },
};

/** What a step is, by its type as `comparable` gives it. */
export const kindOfStep = (type: string): StepKind => KINDS[type] ?? { name: '', icon: 'flag' };
