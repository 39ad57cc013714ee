import { handOverExamples } from './auth/handovers.ts';
import type { Example } from './seed/example.ts';
import { portalMasterExamples } from './seed/portalmasters.ts';
import { signUpExamples } from './seed/signup.ts';
import type { World } from './world.ts';

/** One list for each area. */
export const examples: readonly Example[] = [...signUpExamples, ...handOverExamples, ...portalMasterExamples];

export type ExampleRow = {
  readonly tenant: string;
  readonly host: string;
  readonly userCode?: string;
  readonly password?: string;
  readonly about: string;
  /** The address at which this server shows it. */
  readonly open: string;
};

/** Everybody who can sign in, and then the examples. */
export function exampleRows({ tenants, learners }: World, asked: string): ExampleRow[] {
  const row = (host: string | undefined, about: string, path = '/') => ({
    tenant: tenants.find(({ hosts }) => hosts[0] === host)?.name ?? '',
    host: host ?? '',
    about,
    open: `http://${hostHere(host ?? '', asked)}${path}`,
  });
  return [
    ...learners.map(({ tenant, userCode, password, directoryPassword, about }) => ({
      ...row(tenants.find(({ id }) => id === tenant)?.hosts[0], about),
      userCode,
      password: directoryPassword ?? password,
    })),
    ...examples.map(({ host, path, about }) => row(host, about, path)),
  ];
}

/** Without a name server of its own an organisation answers at "quillmore.localhost". */
function hostHere(host: string, asked: string): string {
  if (asked.endsWith('.example')) return host;
  const port = asked.match(/:\d+$/)?.[0] ?? '';
  return `${host.split('.')[0]}.localhost${port}`;
}
