import { forLearner, type Calls } from './calls.ts';
import { ratings } from './courses.ts';
import { progressOf } from './world.ts';

export const feedbackCalls: Calls = {
  'GET v1/FeedBack/RemainingRating': forLearner(() => []),
  'GET v1/FeedBack/Remaining': forLearner(() => []),
  /** 0 stars only ask for the summary. */
  'POST v1/FeedBack/Rating': forLearner(({ world, learner, body }) => {
    const id = body.number('ModuleID');
    const stars = body.number('OptionID');
    if (stars && body.text('ModuleType').toUpperCase() === 'VORODE')
      progressOf(world, learner.id, id).rating = stars;
    const { avgRating, allRatings } = ratings(world, { id });
    return [5, 4, 3, 2, 1].map((Rating) => ({
      Rating,
      AVGRating: avgRating,
      Counts: allRatings[`rating_${Rating}` as 'rating_5'],
    }));
  }),
};
