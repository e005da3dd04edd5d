import { randomBytes } from 'node:crypto';

let count = randomBytes(3).readUIntBE(0, 3);

/** Seconds, a random middle and a counter: ids of one process sort by the time of their making. */
export function newId(): string {
  count = (count + 1) % 0x1000000;
  const seconds = Math.floor(Date.now() / 1000);
  return seconds.toString(16).padStart(8, '0') + randomBytes(5).toString('hex') + count.toString(16).padStart(6, '0');
}
