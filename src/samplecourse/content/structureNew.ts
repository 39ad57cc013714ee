/**
 * The course tree. A learner's stored progress refers to it by position, so a screen can change its content
 * but not its place.
 */
var JSONStructure: [{ structure: Course }] = (() => {
  const video = (id: string): CourseScreen => ({
    templateID: 'VideoTemplate.html',
    xmlName: id,
    audioName: '',
    interactiveLocknext: 'true',
    forcelockNext: 'false',
    playPauseEnabled: 'true',
    sliderEnabled: 'true',
  });
  /** A screen with a template, a builder and a narration of its own. */
  const narrated = (id: string, interactiveLocknext: 'true' | 'false'): CourseScreen => ({
    templateID: `${id}.html`,
    xmlName: id,
    audioName: `${id}/${id}`,
    interactiveLocknext,
    forcelockNext: 'true',
    playPauseEnabled: 'true',
    sliderEnabled: 'false',
  });
  const question = (number: number): CourseScreen => ({
    templateID: 'MCQWithSingleScenarioRadio.html',
    setNo: '1',
    title: `quesrion${number}`,
    xmlName: `Assessment_Q${number}.xml`,
    feedbackpopup: 'false',
  });
  const topic = (title: string, ...screen: CourseScreen[]): CourseTopic => ({
    topicBreadCrum: [{ title, visible: 'true' }],
    screen,
  });
  const module = (title: string, ...topics: CourseTopic[]): CourseModule => ({
    moduleBreadCrum: [{ title, visible: 'true' }],
    topic: topics,
  });

  return [
    {
      structure: {
        courseTitle: '',
        courseType: 'Assessment',
        AssessmentType: 'random',
        indexPage: { type: 'on' },
        audioName: '',
        menuType: { type: 'liner' },
        CertificateOption: { status: 'on' },
        assessmentScore: { passingScore: '100' },
        course: {
          enableNext: 'false',
          menuType: 'module',
          navigationMode: 'liner',
          style: '',
          logo: { image: 'Media/eng/images/newTemplates/logo.png' },
          breadcrum: { style: '' },
          footer: { style: '' },
          bottom: { style: '' },
          container: { style: '' },
          module: [
            module('Welcome', topic('', video('010101-05'))),
            module('Why it matters', topic('', video('010101-10'))),
            module('Your workplace', topic('', video('010101-15'), video('010101-20'), video('010101-25'))),
            module('Strong passwords', topic('', video('010101-30'))),
            module(
              'Signing in',
              topic('', video('010101-35'), video('010101-40'), narrated('010101-45', 'true')),
            ),
            module(
              'Strange messages',
              topic('', video('010101-50'), narrated('010101-55', 'true')),
              topic('1. The sender', video('010101-60')),
              topic('2. The link', video('010101-65')),
              topic('3. The attachment', video('010101-70')),
              topic('4. The phone call', narrated('010101-80', 'false')),
            ),
            module(
              'Sharing files',
              topic(
                '',
                video('010101-85'),
                video('010101-90'),
                video('010101-95'),
                video('010101-100'),
                video('010101-101'),
              ),
            ),
            module('What is personal data?', topic('', narrated('010101-101-a', 'false'))),
            module('Only what you need', topic('', video('010101-101-b'))),
            module(
              'Out and about',
              topic('', video('010101-101-c'), video('010101-101-d'), video('010101-101-e')),
            ),
            module('Devices and sticks', topic('', video('010101-105'), video('010101-110'))),
            module(
              'When someone asks',
              topic('', video('010101-115'), video('010101-117'), video('010101-118')),
            ),
            module(
              'When something goes wrong',
              topic('', video('010101-120'), narrated('010101-125', 'false'), video('010101-130')),
            ),
            module('Good habits', topic('', video('010101-135'), video('010101-140'), video('010101-145'))),
            module('Your promise', topic('', narrated('010101-155', 'false'))),
            {
              moduleBreadCrum: [{ title: 'Assessment', visible: 'true', type: 'assessment' }],
              topic: [
                {
                  topicBreadCrum: [
                    {
                      title: '',
                      type: 'assessment',
                      pull: 10,
                      nextQuestion: 'true',
                      showResultButton: 'true',
                      visible: 'true',
                      BeginScreen: 'On',
                      xmlName: 'Assessment_BeginScreen.xml',
                      audioName: 'Media/eng/audio/assessment',
                    },
                  ],
                  screen: Array.from({ length: 14 }, (_, index) => question(index + 1)),
                },
              ],
            },
          ],
        },
      },
    },
  ];
})();
