/*
 * Checks how dataLayerRecord merges an event's row, the caller's extra fields and the learner's
 * data, and looks up two virtual page addresses.
 */
import { analyticsEvents, virtualPages } from './analyticsevents';
import { dataLayerRecord } from './taggedevents';

describe('events of the tag manager', () => {
  const event = analyticsEvents.find((row) => row.event === 'event_learningpath_feedback');
  const nobody = { arn: '', euin: '', bxn_user_type: '', bxn_user_id: '', bxn_email: '', bxn_mobile: '' };
  const learner = { ...nobody, bxn_user_id: '1201', bxn_email: 'mira@harbour.example' };

  it('tell what is known of the learner and leave out the rest', () => {
    // Each field shows one rule: the session's email replaces the old one, a mobile number that is
    // empty on both sides disappears, and ARN-1 stays because the learner's arn is empty. The user
    // type is null, not absent, because the user id is known.
    const extra = { bxn_email: 'old@harbour.example', bxn_mobile: '', arn: 'ARN-1', course: 'Safety' };
    const record = dataLayerRecord(event, 'Onboarding', extra, learner);
    expect(record).toEqual({
      arn: 'ARN-1',
      trigger: 'On click of view Feedback',
      event: 'event_learningpath_feedback',
      module: 'Learningpath',
      category: 'Learningpath',
      action: 'Feedback',
      label: 'Onboarding',
      message: '',
      comments: '',
      bxn_user_type: null,
      bxn_user_id: '1201',
      bxn_email: 'mira@harbour.example',
      course: 'Safety',
    });
    // With neither type nor id known, both fields go.
    expect(dataLayerRecord(event, '', {}, nobody)).not.toHaveProperty('bxn_user_id');
  });

  it('name the two registration pages without their underscore', () => {
    expect(virtualPages.get('evt_vpv_tracking_register_investor')).toBe('/vpv/bxn/registerinvestor');
    expect(virtualPages.get('evt_vpv_tracking_securityandprivacy')).toBe('/vpv/bxn/securityandprivacy');
  });
});
