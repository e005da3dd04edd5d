import { sha512 as digest } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The digest as lower-case hex digits. Names of stored files are made of it: another form would lose them. */
export const sha512 = (text: string): string => bytesToHex(digest(utf8ToBytes(text)));
