import { sha512 } from '~/kernel/text/sha512';

/** Proves that the app holds a key (in base64) without sending it: the digest of the key's digest. */
export const sha512Second = (key: string): string => sha512(sha512(atob(key)));
