import { AppCore, type ReleaseWait } from './AppCore';
import { type ComponentRegistry, makeComponentRegistry } from './ComponentRegistry';

export interface App extends ComponentRegistry {
  readonly version: string;
  /** Class prefix of the older pages. */
  readonly prefix: string;
  readonly started: boolean;
  readonly startEnd: boolean;
  readonly domReady: boolean;
  wait(name?: string): ReleaseWait;
  _getWaitCallbacksNames(): string;
}

/** Combines a component registry and an `AppCore` into the single `app` object that the older code uses. */
export function makeApp(core: AppCore): App {
  const phase = (name: 'started' | 'startEnd' | 'domReady') => ({ get: () => core[name], enumerable: true });
  const members = {
    version: '0.4.1',
    prefix: 'kv-',
    wait: (name?: string) => core.wait(name),
    _getWaitCallbacksNames: () => core.getWaitCallbacksNames(),
  };
  return Object.defineProperties(Object.assign(makeComponentRegistry(), members), {
    started: phase('started'),
    startEnd: phase('startEnd'),
    domReady: phase('domReady'),
  }) as unknown as App;
}

/** The start manager of the running app; `boot/` installs it. */
export const appCore = new AppCore();

export const app = makeApp(appCore);
