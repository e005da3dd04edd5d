import { AppConfig } from '../config/AppConfig';
import { AppVersion } from '../config/AppVersion';
import { makeLogger } from '../base/makeLogger';
import type * as sdkParts from './errorReporterSdk';
import { maskTokens } from './maskTokens';

type Sdk = typeof sdkParts;

const logger = makeLogger('error-reporter');

/** The library reports the addresses that it sees. */
const withoutTokens = (request: RequestInit = {}): RequestInit =>
  typeof request.body === 'string' ? { ...request, body: maskTokens(request.body) } : request;

/** Sends errors, console lines and traces to the organisation's error service, when its configuration names one. */
export class ErrorReporterClass {
  private sdk: Sdk | undefined;
  private isStarted = false;
  private email: string | undefined;

  constructor(private readonly loadSdk: () => Promise<Sdk> = () => import('./errorReporterSdk')) {}

  async init(): Promise<void> {
    const dsn = AppConfig.glitchtip?.dsn;
    if (!dsn) return logger.warn('Glitchtip dsn not found');
    if (this.isStarted) return;
    this.isStarted = true;
    // Taken before the library wraps `fetch`, so that its own requests are not reported.
    const send = globalThis.fetch.bind(globalThis);
    try {
      const sdk = await this.loadSdk();
      const { major, minor, build } = AppVersion;
      sdk.init({
        dsn,
        release: `${major}.${minor}.${build}`,
        integrations: [
          sdk.browserTracingIntegration(),
          sdk.captureConsoleIntegration({ levels: ['error', 'warn', 'info'] }),
        ],
        tracesSampleRate: 1,
        transport: (options) =>
          sdk.makeFetchTransport(options, (address, request) => send(address, withoutTokens(request))),
      });
      this.sdk = sdk;
      this.passUserToSdk();
    } catch (failure) {
      logger.error('the error reporter has not started', failure);
    }
  }

  setUser(email: string | undefined): void {
    this.email = email;
    this.passUserToSdk();
  }

  dropUser(): void {
    this.setUser(undefined);
  }

  /** Only logs the value: the library captures console output and sends it to the service. */
  captureMessage(value: unknown, prefix = ''): void {
    try {
      const text = JSON.stringify(value);
      logger.info(prefix ? `${prefix}: ${text}` : text);
    } catch (failure) {
      logger.error('cannot report a message', failure);
    }
  }

  private passUserToSdk(): void {
    try {
      this.sdk?.setUser(this.email ? { email: this.email } : null);
    } catch (failure) {
      logger.error('cannot set the user of the reports', failure);
    }
  }
}

export const ErrorReporterModule = new ErrorReporterClass();
