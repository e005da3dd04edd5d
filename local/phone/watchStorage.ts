import type { Faults } from './Faults';

/** Lets faults reach each write of local storage. `sessionStorage` is left out: tests put the settings of the next start there. */
export function watchStorage(faults: Faults): void {
  for (const name of ['setItem', 'removeItem', 'clear'] as const) {
    const change = Storage.prototype[name] as (...args: string[]) => void;
    Storage.prototype[name] = function (this: Storage, ...args: string[]) {
      if (this === sessionStorage) change.apply(this, args);
      else faults.runNow(name, args[0] ?? '', () => change.apply(this, args));
    };
  }
}
