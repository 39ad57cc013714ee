import type { UserAddModifyRequest } from '../../registration';
import type { RegistrationFieldDescriptor } from '../../registrationfields';

export type Answers = Readonly<Record<string, string>>;

/** The number as the server knows it: behind the chosen country code. */
export function wholeNumber(fields: readonly RegistrationFieldDescriptor[], answers: Answers): string {
  const mobile = fields.find(({ controlName }) => controlName === 'MobileNumber');
  const code = mobile?.data.find(({ Id }) => String(Id) === answers[mobile.extraControlName ?? '']);
  return (code?.Name ?? '') + (answers['MobileNumber'] ?? '');
}

/**
 * A new user made of the answers. `knownId` is the number of somebody who began to register before. The server mails the
 * password.
 */
export function userRecord(
  fields: readonly RegistrationFieldDescriptor[],
  answers: Answers,
  domainId: string,
  knownId: string | number,
  password: number,
): UserAddModifyRequest {
  const given = fields.filter(({ type, controlName }) => type !== 'Button' && answers[controlName]);
  const isUserField = ({ userMasterOrField }: RegistrationFieldDescriptor) =>
    userMasterOrField === 'UserField';
  const entry = (id: string, userFieldStartValue: string, isEncrypted = false) => ({
    isEncrypted,
    userFieldCode: id.toLowerCase(),
    userFieldStartValue,
    userFieldEndValue: '' as const,
  });
  const mapped = fields.flatMap((field) => {
    if (field.fieldName.toLowerCase() === 'password') return entry(field.id, String(password), true);
    if (!isUserField(field) || !given.includes(field)) return [];
    const isMobile = field.controlName === 'MobileNumber';
    return entry(field.id, isMobile ? wholeNumber(fields, answers) : answers[field.controlName]);
  });
  const masters = given.filter((field) => !isUserField(field)).map(({ controlName }) => answers[controlName]);
  return {
    userFieldMapping: mapped,
    userMasterDataIDs: `${masters.join()}~GUEST`,
    ref_Domain_ID: domainId,
    ref_User_ID: knownId,
    authorityIDs: '',
    userAccessLevel: 'user',
    isRegistrationDone: false,
  };
}

/** Keeps the first and the last sign of the name. */
export const maskedAddress = (address: string): string =>
  address.replace(
    /^(.)(.*)(.@.*)$/,
    (_, first: string, middle: string, end: string) => first + '*'.repeat(middle.length) + end,
  );

/** Keeps three digits at both ends; of a short number only the last two. */
export const maskedNumber = (number: string): string =>
  number.length < 9 ? `****${number.slice(-2)}` : `${number.slice(0, 3)}****${number.slice(-3)}`;
