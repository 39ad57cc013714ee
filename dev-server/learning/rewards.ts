import { forLearner, type Calls, type LearnerCall } from '../calls.ts';
import { catalogueOf } from '../world.ts';

const pointsForACourse = 50;

/** Courses that were completed since the server's day began, in that order: they bring points, the first one a badge. */
function finishedToday({ world, tenant, learner }: LearnerCall) {
  const today = new Date().setHours(0, 0, 0, 0);
  return catalogueOf(tenant)
    .courses.flatMap(({ id }) => {
      const completed = world.progress.get(`${learner.id}/${id}`)?.completed?.getTime() ?? 0;
      return completed >= today ? [{ id, completed }] : [];
    })
    .sort((one, other) => one.completed - other.completed);
}

export const rewardCalls: Calls = {
  'GET v1/User/PointAnimation': forLearner((call) => {
    const { world, learner, query } = call;
    const seen = (id: number) => `points seen/${learner.id}/${id}`;
    if (query.has('PointMappingID')) world.notes.set(seen(query.number('PointMappingID')), true);
    return finishedToday(call)
      .filter(({ id }) => !world.notes.has(seen(id)))
      .map(({ id }) => ({ Point: pointsForACourse, Ref_UPM_ID: id }));
  }),
  'GET v1/BadgeManagement/UserAssignedBadge': forLearner((call) => {
    const { world, learner, host, query } = call;
    const seen = `badge seen/${learner.id}`;
    if (query.text('Action') === 'POST') world.notes.set(seen, true);
    const isNew = finishedToday(call).length && !world.notes.has(seen);
    return isNew ? [{ ImageUrl: `//${host}/pictures/badge.svg`, BadgeName: 'First finish' }] : [];
  }),
};
