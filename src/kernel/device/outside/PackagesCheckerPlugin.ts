type Listener = (answer: unknown) => void;

const SERVICE = 'PackagesCheckerPlugin';

const call =
  (action: string) =>
  (packageIds: readonly string[], onSuccess: Listener = () => {}, onFailure: Listener = () => {}): void =>
    globalThis.phoneBridge?.exec?.(onSuccess, onFailure, SERVICE, action, [packageIds]);

/** Asks the phone which apps are installed, by their package ids. A failure names those that are missing. */
export const PackagesCheckerPlugin = {
  isPackagesInstall: call('isPackagesInstall'),
  isSomePackagesInstall: call('isSomePackagesInstall'),
};
