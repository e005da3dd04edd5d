import { makeLogger } from '../base/makeLogger';

export interface StorageChange<T = unknown> {
  key: string;
  oldValue: T | null;
  newValue: T | null;
}

type ChangeListener = (change: StorageChange) => void;

/** Values under prefixed keys of a storage area. A failed read or write is logged and returns null. */
export interface BrowserStorage {
  /** Reads the value of a key, or writes it when one is given. */
  <T = unknown>(key: string, value?: T): T | null;
  remove(key: string): boolean;
  /** Clears the whole area, including items with other prefixes. */
  clear(): void;
  /** '' restores the default prefix. */
  setPrefix(prefix: unknown): void;
  getPrefix(): string;
  /** Visits every item of the area, whatever its prefix. Stops when `visit` returns false. */
  map(visit: (key: string, raw?: string) => unknown, options?: { getValue?: boolean }): void;
  /** Subscribes to changes made by other windows. */
  on(listener: ChangeListener): void;
  off(listener: ChangeListener): void;
}

const USUAL_PREFIX = 'kv-';

const changesLogger = makeLogger('browser-storage');

const readItem = (text: string): unknown => (JSON.parse(text) as { val?: unknown }).val ?? null;

export function createBrowserStorage(name: string, area: Storage, usualPrefix = USUAL_PREFIX): BrowserStorage {
  const logger = makeLogger(name);
  let prefix = usualPrefix;
  let listeners: readonly ChangeListener[] = [];

  function read(key: string): unknown {
    try {
      const text = area.getItem(prefix + key);
      return text === null ? null : readItem(text);
    } catch (failure) {
      logger.error(`cannot read "${key}"`, failure);
      return null;
    }
  }

  function write(key: string, val: unknown): unknown {
    try {
      area.setItem(prefix + key, JSON.stringify({ val, time: Date.now() }));
      return val;
    } catch (failure) {
      logger.error('quota limit exceed', failure);
      return null;
    }
  }

  function readChange(text: string | null): unknown {
    try {
      return text === null ? null : readItem(text);
    } catch (failure) {
      changesLogger.error('onStorage event try{}catch{}', name, failure);
      return null;
    }
  }

  function onStorage({ storageArea, key, oldValue, newValue }: StorageEvent): void {
    if (storageArea !== area || !key?.startsWith(prefix)) return;
    const change = { key: key.slice(prefix.length), oldValue: readChange(oldValue), newValue: readChange(newValue) };
    for (const listener of listeners) listener(change);
  }

  const members: Pick<BrowserStorage, keyof BrowserStorage> = {
    remove(key) {
      try {
        area.removeItem(prefix + key);
        return true;
      } catch (failure) {
        logger.error(`cannot remove "${key}"`, failure);
        return false;
      }
    },
    clear: () => area.clear(),
    setPrefix(next) {
      if (typeof next === 'string') prefix = next || usualPrefix;
    },
    getPrefix: () => prefix,
    map(visit, { getValue = false } = {}) {
      // The keys are copied first: `visit` may remove items, which shifts the indexes of the others.
      const keys = Array.from({ length: area.length }, (_, index) => area.key(index)!);
      for (const key of keys) {
        const ownKey = key.startsWith(prefix) ? key.slice(prefix.length) : key;
        if (visit(ownKey, getValue ? (area.getItem(key) ?? undefined) : undefined) === false) return;
      }
    },
    on(listener) {
      if (!listeners.length) window.addEventListener('storage', onStorage);
      listeners = [...listeners, listener];
    },
    off(listener) {
      listeners = listeners.filter((other) => other !== listener);
      if (!listeners.length) window.removeEventListener('storage', onStorage);
    },
  };

  const store = (key: string, value?: unknown) => (value === undefined ? read(key) : write(key, value));
  return Object.assign(store as BrowserStorage, members);
}
