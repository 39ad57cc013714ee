import { randomBytes } from 'node:crypto';
import type { World } from '../world.ts';

/** Keeps what somebody may fetch once with the key that this gives. */
export function grant(world: World, content: object, minutes = 10): string {
  // Some servers make identifiers that an address cannot hold as they are.
  const key = `${randomBytes(18).toString('base64url')}+/=`;
  world.notes.set(`grant/${key}`, { content, until: Date.now() + minutes * 60_000 });
  return key;
}

/** What was granted under the key; undefined the second time, and when it is too late. */
export function redeem<T>(world: World, key: unknown): T | undefined {
  const found = world.notes.get(`grant/${key}`) as { content: T; until: number } | undefined;
  world.notes.delete(`grant/${key}`);
  return found && found.until > Date.now() ? found.content : undefined;
}
