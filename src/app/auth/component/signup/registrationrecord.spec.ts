import { birthLimits, isEmail } from './questions';
import { candidateRecord, memberRecord, pupilRecord } from './registrationrecord';

const at = { domainId: '41', language: 'de', couponCode: 'QUAY-10', number: 482913 };
const chosen = (entries: Readonly<Record<string, readonly [number, string]>>) =>
  Object.fromEntries(Object.entries(entries).map(([list, [Id, Name]]) => [list, { Id, Name }]));

it('writes down a member, a pupil and a candidate as the server reads them', () => {
  const member = memberRecord(
    {
      typed: { FirstName: 'Ana', EmailID: 'ana@reed.example', MobileNumber: '912555', State: '7' },
      chosen: chosen({ Country: [3, 'Portugal'], State: [7, 'Algarve'], City: [9, 'Faro'] }),
    },
    at,
  );
  expect(member).toMatchObject({
    UserCode: 'ana@reed.example',
    Password: '912555',
    State: 'Algarve',
    StateID: '7',
    UserMaster: '3,7,9,0',
    MasterData: 'Country#Portugal,State#Algarve,City#Faro,Company#',
    LanguageCode: 'de',
    coupancode: 'QUAY-10',
  });

  const pupil = pupilRecord(
    {
      typed: { FirstName: 'Anika', MobileNumber: '984555', section: 'B', Date: '2014-03-05' },
      chosen: chosen({ State: [3, 'Kerala'], class: [2, 'Class 7'], SchoolName: [1, 'Upper school'] }),
    },
    at,
  );
  expect(pupil).toMatchObject({ UserCode: 'Anika984555', Password: '984555', Date: '05/03/2014' });
  expect(pupil.MasterData).toBe(
    'Student Identity Code#Kerala482913,Section#B,School Name#Upper school,User Language#de,Class#Class 7,State#Kerala,Country#India',
  );

  const candidate = candidateRecord(
    { typed: { FirstName: 'Tom', MiddleName: 'Lee' }, chosen: chosen({ Location: [1, 'Ny'] }) },
    at,
  );
  expect(candidate).toMatchObject({
    UserCode: 'NRV-NY-482913',
    Password: expect.stringMatching(/^[A-Za-z0-9]{6}$/),
    MiddleName: 'Lee',
    LastName: '',
    StateID: '',
    MasterData: 'Designation#Candidate,Location#Ny',
  });
  expect(candidate).not.toHaveProperty('UserMaster');
});

it.each([
  ['99.0', '16.6', ['1928-03-31', '2010-10-01']], // there is no 31 September
  ['NA', '16', ['1907-03-31', '2011-03-31']],
  ['', '-', ['1907-03-31', '2027-03-31']],
])('takes birthdays for ages up to "%s" and from "%s"', (oldest, youngest, limits) => {
  expect(birthLimits(oldest, youngest, new Date(2027, 2, 31, 23, 59))).toEqual(limits);
});

it.each([
  ['ANA.SILVA@REED.EXAMPLE', true],
  ['ana@reed', false],
  ['ana.reed.example', false],
])('takes %s for an address: %s', (typed, isTaken) => expect(isEmail(typed)).toBe(isTaken));
