import { Helper } from '~/kernel/Helper';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import type { Suspend } from '~/kernel/base/Suspend';
import { makeLogger } from '~/kernel/base/makeLogger';
import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AppInfo } from '~/kernel/config/AppInfo';
import type { Configuration } from '~/kernel/config/Configuration';
import { UseConfig } from '~/kernel/config/UseConfig';
import { FileApi, type FileApiClass } from '~/kernel/device/files/FileApi';
import { app } from '~/kernel/start/app';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { HttpResult } from '~/server/older/HttpResult';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ConfigServer, type ConfigServerClass, HTTPS_CONST } from './ConfigServer';
import { DevServersCodesById, DevServersCodesByWebUrl } from './DevServersCodes';
import { isConfigurationCovered } from './isConfigurationCovered';

type Done = (failed: boolean, detail?: unknown) => void;

/** Where an organisation's configuration comes from. */
type Source = { address: string } | { file: string };

const ADDRESS_KEY = 'subnet-domain';
const SCHEME_KEY = 'subnet';
const FILE_KEY = 'subnet-file';
const PENDING_KEY = 'subnet-pre';
const CHECK_EVERY_MS = 30 * 60 * 1000;

const logger = makeLogger('subnet');
const withoutScheme = (address: string) => address.replace(/https?:\/\//i, '');

function readConfiguration({ response }: HttpResult<string>): Record<string, unknown> | Error {
  try {
    const configuration: unknown = JSON.parse(response ?? '');
    if (isPlainObject(configuration)) return configuration;
    throw new TypeError('the configuration is no object');
  } catch (failure) {
    logger.error('parse data error', failure);
    return failure as Error;
  }
}

/** Creates the service that fetches an organisation's configuration, applies it and checks it for changes. */
export function makeSubnet({
  server = ConfigServer as ConfigServerClass,
  store = localStore as BrowserStorage,
  useConfig = UseConfig as (config: object, done?: () => void) => void,
  config = AppConfig as Configuration,
  host = AppInfo as Pick<typeof AppInfo, 'isCommonDomain' | 'isSharedDomain' | 'getWebDomain'>,
  isNative = () => platform.isNative,
  files = FileApi as Pick<FileApiClass, 'onReady'>,
  bus = Broadcast as EventBus,
  onStartEnd = Helper.onStartEnd,
  wait = (name: string): (() => void) => app.wait(name),
} = {}) {
  const storedText = (key: string): string | null => {
    const text = store(key);
    return typeof text === 'string' ? text : null;
  };
  const getSubnetDomain = () => storedText(ADDRESS_KEY);
  const hasSubnetDomain = () => Boolean(getSubnetDomain());

  function developmentFile(): string | null {
    const code = isNative() ? DevServersCodesById[config.id] : DevServersCodesByWebUrl[host.getWebDomain()];
    return code ? server.getFileByCode(code) : null;
  }

  function currentSource(): Source | undefined {
    if (config.subnet.isSingle) return undefined;
    const address = getSubnetDomain();
    if (address) return { address };
    const file = storedText(FILE_KEY) ?? developmentFile();
    return file ? { file } : undefined;
  }

  /** The user may switch to another organisation before the response arrives. */
  const isCurrent = (source: Source) => JSON.stringify(currentSource()) === JSON.stringify(source);

  function fetch(source: Source): Suspend {
    if ('file' in source) return server.getConfigByFileName(source.file);
    // Once HTTPS has worked, never fall back to HTTP: an attacker could block HTTPS and answer in the server's place.
    const isSecure = store(SCHEME_KEY) === HTTPS_CONST && withoutScheme(source.address) === getSubnetDomain();
    return server.getConfigByDomain(source.address, isSecure);
  }

  function remember(source: Source, scheme: string): void {
    if ('file' in source) store(FILE_KEY, source.file);
    else if (!host.isSharedDomain()) {
      store(ADDRESS_KEY, withoutScheme(source.address));
      store(SCHEME_KEY, scheme);
    }
  }

  function enter(source: Source, done: Done, isWanted = () => true): void {
    store.remove(PENDING_KEY);
    fetch(source)
      .fail((failure: HttpResult) => {
        logger.error('no configuration', failure);
        done(true, failure);
      })
      .done((answer: HttpResult<string>, scheme: string) => {
        if (!isWanted()) return;
        const configuration = readConfiguration(answer);
        if (configuration instanceof Error) return done(true, configuration);
        remember(source, scheme);
        // On the shared host nothing is applied: the login continues at the organisation's own address.
        if (host.isSharedDomain()) return done(false);
        useConfig(configuration, () => {
          done(false);
          checkLater();
        });
      });
  }

  function applyAgain(): void {
    const source = currentSource();
    if (!source) return;
    enter(
      source,
      (failed) => {
        if (!failed) logger.info('config was updated');
      },
      () => isCurrent(source),
    );
  }

  /** Fetches the configuration and, if it has changed, stores it to be applied at the next start. */
  function check(): void {
    const source = currentSource();
    if (!source) return;
    fetch(source)
      .fail((failure: HttpResult) => logger.error('checking config error', failure))
      .done((answer: HttpResult<string>) => {
        if (!isCurrent(source)) return;
        const configuration = readConfiguration(answer);
        if (configuration instanceof Error || isConfigurationCovered(configuration, config)) return;
        store(PENDING_KEY, configuration);
        checkLater();
      });
  }

  function checkLater(): void {
    setTimeout(check, CHECK_EVERY_MS);
  }

  function applyPending(done: () => void): void {
    const pending = store(PENDING_KEY);
    store.remove(PENDING_KEY);
    if (isPlainObject(pending)) useConfig(pending, done);
    else done();
  }

  return {
    /** Fetches and applies the configuration of the organisation at `address`. */
    login: (address: string, done: Done): void => enter({ address }, done),
    loginByFileName: (file: string, done: Done): void => enter({ file }, done),

    /** Brings the built-in configuration back. */
    logout(done?: () => void): void {
      for (const key of [ADDRESS_KEY, SCHEME_KEY, PENDING_KEY]) store.remove(key);
      useConfig({}, done);
    },

    getSubnetDomain,
    hasSubnetDomain,

    /** Delays the start until a pending configuration, stored by an earlier run, has been applied. */
    install(): void {
      const release = wait('subnet');
      let hasBegun = false;
      if (!isNative()) applyPending(release);
      else {
        files.onReady(({ error }) => {
          // Applying a configuration restarts the file storage, which calls `onReady` again.
          if (hasBegun) return;
          hasBegun = true;
          if (error) release();
          else applyPending(release);
        });
      }
      if (!host.isCommonDomain() && !hasSubnetDomain()) store(ADDRESS_KEY, host.getWebDomain());
      onStartEnd(() => {
        check();
        applyAgain();
        bus.on(OnlineCheckEvents.online, () => {
          applyAgain();
        });
      });
    },
  };
}
