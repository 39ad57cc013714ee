import { toBase64 } from '../src/wire/base64.ts';
import { encryptField, fieldKey } from '../src/wire/ciphers.ts';
import type { Catalogue, CourseSeed } from './seed/catalogue.ts';
import { harbour } from './seed/harbour.ts';
import { learners, type LearnerSeed } from './seed/learners.ts';
import { firstOfMany, manyCourses } from './seed/many.ts';
import { mina } from './seed/mina.ts';
import { notifications as notificationSeeds } from './seed/notifications.ts';
import { progressSeeds, type Progress } from './seed/progress.ts';
import { quillmore } from './seed/quillmore.ts';
import { signUpLearners, signUpTenants } from './seed/signup.ts';
import { tenants, type TenantSeed } from './seed/tenants.ts';

export const tenantSeeds: readonly TenantSeed[] = [...tenants, ...signUpTenants];
const learnerSeeds: readonly LearnerSeed[] = [...learners, ...signUpLearners];

export type Tenant = Omit<TenantSeed, 'settings'> & {
  settings: Record<string, string | readonly string[]>;
  /** When the settings last changed, as the text that clients compare. */
  changed: string;
  /** Many topics and courses in place of the real ones, for speed checks. */
  large: boolean;
};

export type Learner = Omit<LearnerSeed, 'password' | 'state' | 'mobile' | 'masters' | 'photo'> & {
  password: string;
  state?: LearnerSeed['state'];
  mobile?: string;
  masters?: LearnerSeed['masters'];
  photo?: string;
  /** Places in the lists of `account/profile.ts`, from 1 on. */
  timeZone?: number;
  dateFormat?: number;
  readonly email: string;
  /** When the password last changed, as the text that clients compare. */
  passwordChanged: string;
};

export type Notification = {
  readonly id: number;
  readonly learner: number;
  readonly category: string;
  readonly module: string;
  readonly text: string;
  readonly days: number;
  read: boolean;
};

export type Mail = {
  readonly at: string;
  readonly to: string;
  readonly subject: string;
  readonly text: string;
};
export type OneTimePassword = {
  /** Empty once it was used. */
  readonly digits: string;
  /** What the client has asked for it for. */
  readonly purpose: string;
  readonly sent: number;
  readonly wrongTries: number;
  readonly requests: readonly number[];
  /** When its learner typed it correctly. */
  readonly confirmed?: number | undefined;
};

/** Everything that calls can change. */
export type World = {
  tenants: Tenant[];
  learners: Learner[];
  /** "learner/course" -> progress */
  progress: Map<string, Progress>;
  notifications: Notification[];
  mails: Mail[];
  /** Learner -> one-time password */
  passwords: Map<number, OneTimePassword>;
  enrolled: Set<string>;
  /** Free places for what single areas keep. */
  notes: Map<string, unknown>;
  lastNumber: number;
};

const seedDate = '2026-11-03T09:20:00.000';

export function newWorld(): World {
  const world: World = {
    tenants: tenantSeeds.map((seed) => ({
      ...seed,
      settings: { ...seed.settings },
      changed: seedDate,
      large: false,
    })),
    learners: learnerSeeds.map((seed) => ({
      ...seed,
      email: seed.email ?? `${seed.userCode}@${tenantSeeds.find(({ id }) => id === seed.tenant)?.hosts[0]}`,
      passwordChanged: seedDate,
    })),
    progress: new Map(),
    notifications: notificationSeeds.map((seed, index) => ({
      ...seed,
      id: 8001 + index,
      read: seed.read ?? false,
    })),
    mails: learnerSeeds.filter(({ state }) => state === 'must set a password').map(welcomeMail),
    passwords: new Map(),
    enrolled: new Set(),
    notes: new Map(),
    lastNumber: 70_000,
  };
  for (const { learner, course, ...seed } of structuredClone(progressSeeds))
    Object.assign(progressOf(world, learner, course), seed);
  return world;
}

/** Its link names the learner in a form that only the tenant's client can read. */
function welcomeMail({ tenant, userCode, firstName }: LearnerSeed): Mail {
  const home = tenantSeeds.find(({ id }) => id === tenant);
  const key = fieldKey(String(home?.settings['txtAPPKEY']));
  return {
    at: seedDate,
    to: `${userCode}@${home?.hosts[0]}`,
    subject: `Welcome to ${home?.name}`,
    text: `Hello ${firstName},\n\nchoose your password here: /setnewpassword/${toBase64(encryptField(userCode, key))}`,
  };
}

/** Back to the seed, for everybody who holds this world. */
export function resetWorld(world: World): void {
  Object.assign(world, newWorld());
}

const statuses = ['NOTSTARTED', 'In Progress', 'Completed'] as const;

export function progressOf(world: World, learner: number, course: number): Progress {
  const key = `${learner}/${course}`;
  let progress = world.progress.get(key);
  if (!progress) {
    progress = {
      // Where many courses are shown, a third of each status.
      status: course < firstOfMany ? 'NOTSTARTED' : (statuses[course % statuses.length] ?? 'NOTSTARTED'),
      score: '-',
      assessmentAttempts: 0,
      sessions: new Map(),
      position: '00:00:00',
      attempt: 0,
      opened: new Map(),
      values: {},
      rating: 0,
    };
    world.progress.set(key, progress);
  }
  return progress;
}

const catalogues: Record<TenantSeed['catalogue'], Catalogue> = { harbour, quillmore, mina };

export function catalogueOf(tenant: Tenant): Catalogue {
  return tenant.large ? manyCourses : catalogues[tenant.catalogue];
}

export function findCourse(id: number): CourseSeed | undefined {
  return [harbour, quillmore, mina, manyCourses]
    .flatMap(({ courses }) => courses)
    .find((course) => course.id === id);
}

/** The organisation that a host name leads to; scheme, port, path and a first "www." do not matter. */
export function tenantOfHost(world: World, host: string): Tenant | undefined {
  const name = host
    .toLowerCase()
    .replace(/^https?:\/\//, '')
    .replace(/^www\./, '')
    .replace(/[:/].*$/, '');
  const ownMachine = /(^|\.)localhost$|^[\d.]+$|^\[/.test(name);
  const label = name.split('.')[0];
  return (
    world.tenants.find(({ hosts }) => hosts.includes(name)) ??
    (ownMachine
      ? (world.tenants.find(({ hosts }) => hosts[0]?.startsWith(`${label}.`)) ?? world.tenants[0])
      : undefined)
  );
}

/** The learner whom a user code, an e-mail address or a mobile number with its country code names. */
export function findLearner(world: World, tenant: Tenant, name: string): Learner | undefined {
  const wanted = folded(name);
  return world.learners.find(
    ({ tenant: home, userCode, email, mobile = '' }) =>
      home === tenant.id && wanted !== '' && [userCode, email, mobile].map(folded).includes(wanted),
  );
}

const folded = (name: string) => name.replace(/\s/g, '').toLowerCase();

export const fullName = ({ firstName, lastName }: Learner) => `${firstName} ${lastName}`.trim();

export function nextNumber(world: World): number {
  return ++world.lastNumber;
}
