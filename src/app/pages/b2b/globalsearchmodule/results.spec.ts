import { piecesOf } from './marked';
import { groupsOf } from './results';

const found = (result: Record<string, unknown>, keyword = 'knots') =>
  groupsOf(result, keyword, 'en').map(({ key, found }) => [
    key,
    ...found.map(({ name, notes }) => [name, ...notes].join('/')),
  ]);

it('shows what the learner has or may have, by kind', () => {
  const course = (CourseName: string, IsCatalogue: unknown, IsEnroll: unknown) => ({
    CourseID: CourseName,
    CourseName,
    IsCatalogue,
    IsEnroll,
    Course_Keyword: 'Rope work, Knots',
  });
  const courses = [
    course('Mine', 0, '1'),
    { id: 7, name: 'Named by another server', IsEnroll: 1 },
    { id: 8, IsEnroll: 1 },
    course('Open', 1, 0),
    course('Closed', '0', 0),
    course('Lost', null, 0),
  ];
  const training = (TrainingName: string, SessionStartDate: string) => ({
    TrainingID: TrainingName,
    TrainingName,
    SessionStartDate,
  });
  expect(
    found({
      FAQObjects: [{ FAQ_ID: 1, Question: 'Which knot?' }],
      VorodeObjects: courses,
      AssessmentObjects: [],
      TrainingObjects: [training('Later', '2026-05-12 09:00'), training('Soon', '2026-05-02 09:00')],
      LearningPathObjects: null,
      SomethingNew: [{}],
    }),
  ).toEqual([
    ['FAQObjects', 'Which knot?'],
    ['VorodeObjects', 'Mine/Knots', 'Named by another server', 'Open/Knots'],
    ['TrainingObjects', 'Soon/Sat, 02 May 2026', 'Later/Tue, 12 May 2026'],
  ]);
  expect(found(null as never)).toEqual([]);
});

it('shows a learning path once, with those of its steps that hold the keyword', () => {
  const step = (Ref_Step_ID: number, StepDetails: string | null, IsEnroll = 0) => ({
    REF_LP_ID: 21,
    LearningPath_Name: 'Deck hand',
    Ref_Step_ID,
    StepDetails,
    IsEnroll,
    IsCatalogue: null,
  });
  const rows = [
    step(1, '[{"CourseID":7,"Course_Keyword":"KNOTS"}]', 1),
    step(1, '[{"CourseID":7,"Course_Keyword":"KNOTS"}]'),
    step(2, '[{"CourseID":8,"Course_Keyword":"Ropes"}]'),
    step(3, '[{"CourseID": knots}'),
    step(4, null),
    step(5, '[{"Ref_Assestment_ID":"9","Description":"Knots"}]'),
  ];
  const VorodeObjects = [7, 8].map((id) => ({ CourseID: id, CourseName: `Course ${id}` }));
  const AssessmentObjects = [{ AssessmentID: 9, AssessmentName: 'Knots, checked' }];
  expect(found({ VorodeObjects, AssessmentObjects, LearningPathObjects: rows })).toEqual([
    ['LearningPathObjects', 'Deck hand/Course 7/Knots, checked'],
  ]);
});

it.each([
  ['Safety basics', 'safety', ['', 'Safety', ' basics']],
  ['Is it 5 + (a?)', '+ (A', ['Is it 5 ', '+ (a', '?)']],
  ['Safety', '', ['Safety']],
])('marks in "%s" the term "%s"', (text, term, pieces) => {
  expect(piecesOf(text, term)).toEqual(pieces);
});
