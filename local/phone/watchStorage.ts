import type { Faults } from './Faults';
import { StorageHistory } from './StorageHistory';

/** Lets faults reach each write of local storage. Tests put the settings of the next start into `sessionStorage`. */
export function watchStorage(faults: Faults): StorageHistory {
  // By its properties, since the methods do nothing once the phone has stopped.
  const history = new StorageHistory({
    getItem: (key) => localStorage.getItem(key),
    setItem: (key, value) => void (localStorage[key] = value),
    removeItem: (key) => void Reflect.deleteProperty(localStorage, key),
  });
  for (const name of ['setItem', 'removeItem', 'clear'] as const) {
    const change = Storage.prototype[name] as (...args: string[]) => void;
    Storage.prototype[name] = function (this: Storage, ...args: string[]) {
      if (this === sessionStorage) return change.apply(this, args);
      faults.runNow(name, args[0] ?? '', () => {
        for (const key of name === 'clear' ? Object.keys(this) : [args[0]!]) history.note(key);
        change.apply(this, args);
      });
    };
  }
  return history;
}
