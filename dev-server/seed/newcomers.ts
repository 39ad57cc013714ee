/** Who has a token of the portal, but no account yet. Each row is a profile that the academy could be given. */
export type Newcomer = {
  readonly email: string;
  /** "D" advises customers and needs both numbers, "I" only learns. */
  readonly userType: 'D' | 'I';
  readonly distributorId?: string;
  readonly rows: readonly Readonly<Record<string, string | number>>[];
};

const advisor = { User_FirstName: 'Signe', User_SurName: 'Dahl', Distributor_ID: 4410 };

export const newcomers: readonly Newcomer[] = [
  {
    email: 'signe.dahl@northlight.example',
    userType: 'D',
    distributorId: '4410',
    rows: [
      { ...advisor, EUIN: 'E100201' },
      { ...advisor, EUIN: 'E100202' },
      { ...advisor, EUIN: '' },
    ],
  },
  {
    email: 'emil.strand@northlight.example',
    userType: 'I',
    rows: [{ User_FirstName: '', User_SurName: 'Strand' }],
  },
  { email: 'nobody.yet@northlight.example', userType: 'I', rows: [] },
];
