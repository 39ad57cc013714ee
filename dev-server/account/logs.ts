import { forLearner, signed, type Calls } from '../calls.ts';

/** Reports are accepted and stand in the request log of the control interface. */
export const logCalls: Calls = {
  'POST Admin/Logging': signed(({ body }) => {
    body.text('LogType');
  }),
  'POST Admin/Logging/sendException': signed(({ world, body }) => {
    world.mails.unshift({
      at: new Date().toISOString(),
      to: 'Support team',
      subject: body.text('subject'),
      text: body
        .text('messageDescription')
        .replaceAll('<br>', '\n')
        .replace(/<[^>]*>/g, ''),
    });
  }),
  // The sign-in screen reports itself before anybody has signed in.
  'POST v2/Log/SaveSession': signed(({ body }) => {
    body.text('SessionDetail_ID');
  }),
  'POST v2/Log/SavePageSession': signed(({ body }) => {
    body.text('PageSession_ID');
  }),
  'POST v2/Log/SavePageTransition': signed(({ body }) => {
    body.text('PreviousPageSessionID');
  }),
  'POST v2/Log/SaveActivity': forLearner(({ body }) => {
    body.text('Activity');
  }),
  'POST v2/Log/TriggerEvent': forLearner(({ body }) => {
    body.text('Event_Identifier');
  }),
  /** Each learner has one active device: that of the last sign-in. */
  'POST v1/Communication/ActivateCommunicationDeviceInfo': signed(({ world, body }) => {
    const device = body.text('Flag') === 'LOGIN' ? body.text('Device_UdId') : undefined;
    world.notes.set(`device/${body.text('User_Id')}`, device);
  }),
  'POST v1/User/APIResponse': signed(({ body }) => {
    body.text('UserResponseData');
  }),
};
