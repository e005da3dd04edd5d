import type { BrowserStorage } from '../storage/createBrowserStorage';
import { localStore } from '../storage/localStore';

const MACHINE_KEY = 'machineId';

const HEX = Array.from({ length: 256 }, (_, byte) => byte.toString(16).padStart(2, '0'));

const random = (below: number) => Math.floor(Math.random() * below);

/** Creates ids for items that the server has not seen yet: 24 hexadecimal digits, beginning with the time. */
export class MongoIdClass {
  private machine: number | undefined;

  constructor(private readonly store: BrowserStorage = localStore) {}

  create(): string {
    const now = Date.now();
    const mixed = (now % 1000) + random(65_535);
    const word = random(2 ** 32);
    const bytes = [
      (this.machine ??= this.readMachine()),
      mixed,
      mixed >>> 8,
      0x40 | (mixed >>> 16),
      0x80 | (word & 0x3f),
      word >>> 8,
      word >>> 16,
      word >>> 24,
    ];
    const seconds = Math.floor(now / 1000).toString(16);
    return seconds.padStart(8, '0') + bytes.map((byte) => HEX[byte & 0xff]).join('');
  }

  /** One number for all ids of a device, generated on first use and stored. */
  private readMachine(): number {
    const stored = this.store<string>(MACHINE_KEY) ?? random(255).toString(16);
    this.store(MACHINE_KEY, stored);
    return parseInt(stored, 16) || 0;
  }
}

export const MongoId = new MongoIdClass();
