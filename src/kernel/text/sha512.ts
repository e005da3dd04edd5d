import { sha512 as digest } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The digest as lower-case hex digits. Do not change the format: stored files are named by it. */
export const sha512 = (text: string): string => bytesToHex(digest(utf8ToBytes(text)));
