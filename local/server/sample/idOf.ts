import { createHash } from 'node:crypto';

/** The same 24 hex digits for the same words, in every space and every run. */
export function idOf(words: string): string {
  return createHash('sha1').update(words).digest('hex').slice(0, 24);
}
