import { translate } from '~/i18n/translate';
import { Suspend } from '~/kernel/base/Suspend';
import { makeLogger } from '~/kernel/base/makeLogger';
import { deployment } from '~/kernel/config/deployment';
import { Http, type HttpClass } from '~/server/older/Http';
import type { HttpResult } from '~/server/older/HttpResult';
import { sha512Second } from './sha512Second';

export const HTTPS_CONST = 'https://';
export const HTTP_CONST = 'http://';

const SCHEME = /https?:\/\//i;

const logger = makeLogger('config-server');

/** Fetches configurations of organisations, as raw text. */
export class ConfigServerClass {
  private readonly texts = new Map<string, Readonly<Record<string, string>>>();

  constructor(
    private readonly http: Pick<HttpClass, 'get'> = Http,
    private readonly server = deployment.configServer,
    private readonly words: Pick<typeof translate, 'getCurrLang'> = translate,
  ) {}

  /**
   * Requests the configuration from the organisation's own server. Resolves with the response and the scheme that
   * worked. An address without a scheme is tried with "http://" too, unless `isSecure`.
   */
  getConfigByDomain(address: string, isSecure = false): Suspend {
    const written = SCHEME.exec(address)?.[0].toLowerCase();
    if (written) return this.request([written, written], () => `${address}/config/`);
    return this.request([HTTPS_CONST, isSecure ? HTTPS_CONST : HTTP_CONST], (scheme) => `${scheme}${address}/config/`);
  }

  getConfigByFileName(fileName: string): Suspend {
    return this.request([HTTPS_CONST], () => this.getAddress() + fileName);
  }

  /** The name under which the configuration server publishes the configuration of a code. */
  getFileByCode(code: string): string | null {
    try {
      return `${btoa(code.toLowerCase() + this.server.fileSuffix)}.json`;
    } catch (failure) {
      logger.error('no file name for the code', failure);
      return null;
    }
  }

  /** Registers the failure texts of one language by HTTP status. `default` is used for all other statuses. */
  codes(language: string, texts: Readonly<Record<string, string>>): void {
    this.texts.set(language, texts);
  }

  getAddress(): string {
    return globalThis._env_?.CONFIG_SERVER_URL || this.getBuildURL();
  }

  /** The address in the deployment that the app was built for. */
  getBuildURL(): string {
    return this.server.address;
  }

  /** Tries the schemes in turn. */
  private request(schemes: readonly string[], url: (scheme: string) => string): Suspend {
    const result = new Suspend();
    const headers = { fmt: 'json', psec: sha512Second(this.server.key) };
    const attempt = ([scheme = HTTPS_CONST, ...rest]: readonly string[]) => {
      this.http
        .get(url(scheme), { headers, returnRaw: true })
        .done((answer: HttpResult) => result.resolve(answer, scheme))
        .fail((failure: HttpResult) => {
          if (rest.length) return attempt(rest);
          result.reject({ ...failure, message: this.textOf(failure) });
        });
    };
    attempt(schemes);
    return result;
  }

  private textOf({ clientCode, message }: HttpResult): string | null {
    const texts = this.texts.get(this.words.getCurrLang());
    return texts?.[String(clientCode)] ?? texts?.default ?? message;
  }
}

export const ConfigServer = new ConfigServerClass();
