import { forLearner, Refusal, signed, type Calls } from '../calls.ts';

const timeZones = [
  '(UTC+00:00) Lisbon, London',
  '(UTC+01:00) Berlin, Oslo, Paris',
  '(UTC+02:00) Athens, Helsinki',
  '(UTC+04:00) Abu Dhabi, Muscat',
];

export const dateFormats = ['dd/mm/yyyy', 'yyyy/mm/dd', 'mm/dd/yyyy'];

export const profileCalls: Calls = {
  'GET v1/DomainSettings/TimeZoneDetails': signed(() =>
    timeZones.map((Time, index) => ({ Ref_TimeZone_ID: index + 1, Time })),
  ),
  /** From the profile, or with answers to what the organisation wants to know. An empty text leaves what is there. */
  'POST v1/User/EditProfile': forLearner(({ tenant, learner, body }) => {
    if (body.has('Masters')) {
      learner.mobile = body.text('MobileNumber') || learner.mobile;
      const answers = body.all['Masters'] as readonly { MasterName: string; MasterDataName: string }[];
      const given = answers.map(({ MasterName, MasterDataName }) => [MasterName, MasterDataName]);
      learner.masters = { ...learner.masters, ...Object.fromEntries(given) };
      return { message: 'USER DEATILS UPDATE SUCCESSFULLY' };
    }
    // Who names no changes means all of it.
    const changed = body.all['ChangedFields'];
    const isChanged = (name: string) => !Array.isArray(changed) || changed.includes(name);
    const isOffered = (number: number, list: readonly unknown[]) => number > 0 && number <= list.length;
    // Who is known by her fields has no time zone at first.
    const timeZone = body.text('TimeZoneID') && body.number('TimeZoneID');
    const dateFormat = body.number('DateFormateID');
    if (
      (timeZone && !isOffered(timeZone, timeZones)) ||
      !isOffered(dateFormat, dateFormats) ||
      !tenant.languages.some(({ code }) => code === body.text('Language'))
    )
      return { message: 'USER DETAILS NOT UPDATED' };
    if (timeZone && isChanged('TimeZoneID')) learner.timeZone = timeZone;
    if (isChanged('DateFormateID')) learner.dateFormat = dateFormat;
    if (isChanged('UserImage')) learner.photo = body.text('UserImage');
    return { message: 'User deatils update successfully' };
  }),
  'POST v1/User/RemoveUserProfilePicture': forLearner(({ learner, body }) => {
    if (body.number('Ref_User_Id') !== learner.id) throw new Refusal(403, 'This picture is somebody else’s.');
    learner.photo = undefined;
  }),
};
