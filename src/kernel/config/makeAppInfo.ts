import { CommonLogger } from '../base/CommonLogger';
import { DeviceOs } from '../base/DeviceOs';
import { platform } from '../base/platform';
import { AppConfig } from './AppConfig';
import { AppVersion } from './AppVersion';
import { deployment } from './deployment';

const VERSION = /^\d{1,2}[./]\d{1,2}[./]\d{1,2}$/;

export function makeAppInfo({
  hosts = deployment.hosts,
  page = location as Pick<Location, 'host' | 'hostname' | 'origin'>,
  isNative = () => platform.isNative,
  isSingle = () => Boolean(AppConfig.subnet.isSingle),
} = {}) {
  const getWebDomain = () => page.hostname || page.host || '';
  const isDevHost = (host: string) =>
    host === 'localhost' || (hosts.development !== '' && `.${host}`.endsWith(`.${hosts.development}`));

  const isDevDomain = () => !isNative() && isDevHost(getWebDomain());
  // On the shared host nobody is logged in. A deployment for one organisation has no such host.
  const isSharedDomain = () => !isNative() && !isSingle() && getWebDomain() === hosts.common;

  return {
    /** The app's page in the store of this system. */
    getAppUrl: (): string => AppConfig.appUrl[DeviceOs.os() as keyof typeof AppConfig.appUrl] ?? '',
    getAppId: () => AppVersion.packageId || '',
    getCommonDomain: () => hosts.common,
    getWebUrl: () => (AppConfig.client.origin ? `https://${AppConfig.client.origin}` : ''),
    getOrigin: () => page.origin || '',
    getWebDomain,
    /** True where the host is not tied to one organisation: on a phone, on the shared host and in development. */
    isCommonDomain: () => isNative() || isDevDomain() || isSharedDomain(),
    isDevDomain,
    isSharedDomain,
    /** The name of the organisation whose host this is. */
    getUserDomain: () => (hosts.operator ? getWebDomain().replaceAll(`.${hosts.operator}`, '') : getWebDomain()),
    getOriginByCode: (code: string) => `https://${code}.${hosts.operator}`,
    getAppVersion: () => ({ major: AppVersion.major, minor: AppVersion.minor, build: AppVersion.build }),
    isCurrentVersion(version: string): boolean {
      if (!VERSION.test(version)) {
        CommonLogger.error('not valid app version to check', version);
        return false;
      }
      return version === `${AppVersion.major}.${AppVersion.minor}.${AppVersion.build}`;
    },
    createUrl: (address: string) => (address.includes('https://') ? address : `https://${address}`),
  };
}
