import { forLearner, type Calls, type LearnerCall } from '../calls.ts';

const mine = ({ world, learner }: LearnerCall) =>
  world.notifications.filter((one) => one.learner === learner.id);

const age = (days: number) => (days === 0 ? 'Today' : days === 1 ? 'Yesterday' : `${days} days ago`);

export const notificationCalls: Calls = {
  'GET v1/Notification/CategoryWise': forLearner((call) => {
    const start = call.query.number('StartIndex');
    return mine(call)
      .filter(({ category }) => category === call.query.text('Category'))
      .slice(start, start + call.query.number('Count'))
      .map(({ id, module, text, read, days }) => ({
        Ref_Notification_ID: id,
        Module: module,
        Massage: text,
        IsRead: read,
        CreatedOnInDays: age(days),
      }));
  }),
  'GET v1/Notification/CountAndCategories': forLearner((call) => {
    const own = mine(call);
    return [...new Set(['User', ...own.map(({ category }) => category)])].map((Category) => ({
      Category,
      NotificationCount: own.filter(({ category, read }) => category === Category && !read).length,
    }));
  }),
  'POST v1/Notification/IsRead': forLearner((call) => {
    for (const one of mine(call)) if (one.id === call.body.number('NotificationID')) one.read = true;
  }),
  'POST v1/Notification/Remove': forLearner((call) => {
    const removed = mine(call).find(({ id }) => id === call.body.number('NotificationID'));
    call.world.notifications = call.world.notifications.filter((one) => one !== removed);
  }),
  'POST v1/Notification/NotificationStoreDateTime': forLearner(({ query }) => {
    query.text('Store_Date_Time');
  }),
};
