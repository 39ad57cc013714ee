import { profileUpdate } from './profileupdate';

it('tells the server what a learner has answered, and nothing that would empty the profile', () => {
  const user = { UserCode: 'greta.holm', EmailID: 'greta@reed.example', Ref_Domain_ID: '41' };
  const answers = { 'Mobile Number': '+46 70', 'Home port': 'Lund', emailid: 'else@reed.example' };
  expect(profileUpdate(answers, user)).toMatchObject({
    ...user,
    MobileNumber: '+46 70',
    emailid: 'else@reed.example',
    Masters: [{ MasterName: 'Homeport', MasterData_ID: 0, MasterDataName: 'Lund' }],
    UniqueID: '',
    FirstName: '',
    Password: '',
  });
});
