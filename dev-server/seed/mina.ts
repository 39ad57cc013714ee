import { micro, reader, type Catalogue } from './catalogue.ts';

export const mina: Catalogue = {
  skillColours: { 'السلامة المهنية': '#8a3b12' },
  topics: [
    { id: 1, name: 'السلامة على الرصيف', text: 'عادات آمنة بجوار السفن المتحركة.' },
    { id: 2, name: 'خدمة الضيوف', text: 'الانطباع الأول والتفاصيل الصغيرة التي يتذكرها الضيف.' },
  ],
  courses: [
    {
      id: 2101,
      topic: 1,
      name: 'حبال الرسو ومناطق الخطر',
      text: 'الحبل المشدود يخزن قوة شاحنة. تعلّم أين لا تقف أبدًا.',
      play: reader,
      minutes: 15,
      level: 'Intermediate',
      mandatory: true,
      certificate: true,
      skills: ['السلامة المهنية: أساسي'],
      cards: [
        'إذا انقطع الحبل عاد في مساره نفسه. لا تقف في هذا المسار.',
        'لا تخطُ فوق حبل يتحرك، ولا داخل حلقة على الأرض.',
        'إذا سمعت صوت تمزق فابتعد أولًا ثم اتصل.',
      ],
      question: ['أين تقف أثناء سحب السفينة؟', 'خارج المنطقة المحددة', 'بجانب المربط', 'فوق الحبل'],
    },
    {
      id: 2102,
      topic: 1,
      name: 'حدود الرياح',
      text: 'متى تتوقف الرافعة ومن يقرر ذلك.',
      play: micro,
      minutes: 3,
      level: 'Beginner',
      cards: ['من 14 مترًا في الثانية: لا حاويات فارغة.', 'من 20 مترًا في الثانية: تتوقف الرافعات كلها.'],
    },
    {
      id: 2201,
      topic: 2,
      name: 'الترحيب بالضيف',
      text: 'عشر ثوانٍ عند السلم تحدد حكاية اليوم.',
      play: { type: 'Video Course', file: 'first-impressions.mp4' },
      minutes: 1,
      level: 'Beginner',
    },
  ],
  paths: [],
  assessments: [],
};
