import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';
import { accounts } from './sample/accounts.ts';
import type { Space } from './state/Space.ts';
import { savedState } from './state/spaceState.ts';

/** "salt.digest" by user id, for the users who have changed their password. The others have that of the sample. */
const digests = savedState('passwords', (): Record<string, string> => ({}));

export function setPassword(space: Space, userId: string, password: string): void {
  digests(space)[userId] = digestPassword(password);
}

export function isPasswordOf(space: Space, userId: string, password: string): boolean {
  const digest = digests(space)[userId];
  if (!digest) return accounts.some((account) => account.id === userId && account.password === password);
  return timingSafeEqual(Buffer.from(digestPassword(password, digest.split('.')[0])), Buffer.from(digest));
}

function digestPassword(password: string, salt = randomBytes(12).toString('base64url')): string {
  return `${salt}.${scryptSync(password, salt, 32).toString('base64url')}`;
}
