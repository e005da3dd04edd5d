import { Helper } from '../../Helper';
import { PackagesCheckerPlugin } from './PackagesCheckerPlugin';

/** What of the phone's installed apps can be checked. iOS does not tell. */
export const PackageChecker = {
  hasAllOfPackageIds: PackagesCheckerPlugin.isPackagesInstall,
  hasAnyOfPackageIds: PackagesCheckerPlugin.isSomePackagesInstall,
  isEnabled: (): boolean => Helper.isNative && !Helper.isIOS && 'exec' in globalThis.phoneBridge!,
};
