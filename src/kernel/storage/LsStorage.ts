import type { BrowserStorage } from './createBrowserStorage';
import { localStore } from './localStore';

/** One value in local storage. */
export class LsStorage<T> {
  constructor(
    private readonly key: string,
    private readonly store: BrowserStorage = localStore,
  ) {}

  read(): T | null {
    return this.store<T>(this.key);
  }

  save(value: T): void {
    this.store(this.key, value);
  }

  clear(): void {
    this.store.remove(this.key);
  }
}
