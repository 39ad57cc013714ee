import { CANDIDATES, MEMBERS, PUPILS, type Question } from './questions';
import {
  candidateRecord,
  type Circumstances,
  memberRecord,
  type Newcomer,
  pupilRecord,
} from './registrationrecord';
import type { B2BRegistrationRequest } from '../../registration';

/** One of the forms by which people become learners. */
export interface Template {
  readonly questions: readonly Question[];
  readonly recordOf: (person: Newcomer, at: Circumstances) => B2BRegistrationRequest;
  /** The field of the record that its owner signs in with. */
  readonly userName: 'EmailID' | 'FirstName' | 'UserCode';
}

const members: Template = { questions: MEMBERS, recordOf: memberRecord, userName: 'EmailID' };
/** Starts with the language. The mobile number is the password. */
export const pupils: Template = { questions: PUPILS, recordOf: pupilRecord, userName: 'FirstName' };
/** Ends with the form: code and password are given out. */
export const candidates: Template = {
  questions: CANDIDATES,
  recordOf: candidateRecord,
  userName: 'UserCode',
};

/** The form that the tenant's setting `ddlSignUpTemplate` names. */
export function templateOf(name: string | null | undefined): Template {
  if (name === 'SelvinWorld - Sequenced') return pupils;
  return name === 'Norvale - Hirelane' ? candidates : members;
}
