import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

/** "salt.digest", as it is kept on the disk. */
export function digestPassword(password: string, salt = randomBytes(12).toString('base64url')): string {
  return `${salt}.${scryptSync(password, salt, 32).toString('base64url')}`;
}

export function isPassword(password: string, digest: string): boolean {
  return timingSafeEqual(Buffer.from(digestPassword(password, digest.split('.')[0])), Buffer.from(digest));
}
