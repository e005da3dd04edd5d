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
  /** The address of the error service that the library reports to now. */
  private dsn: string | undefined;
  private email: string | undefined;

  /** Taken before the library wraps `fetch`, so that its own requests are not reported. */
  private readonly fetch = globalThis.fetch.bind(globalThis);

  constructor(private readonly loadSdk: () => Promise<Sdk> = () => import('./errorReporterSdk')) {}

  async init(): Promise<void> {
    const dsn = AppConfig.glitchtip?.dsn;
    if (!dsn) logger.warn('Glitchtip dsn not found');
    if (dsn === this.dsn) return;
    this.dsn = dsn;
    try {
      this.leaveService();
      if (!dsn) return;
      const sdk = await this.loadSdk();
      if (dsn !== this.dsn) return;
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
          sdk.makeFetchTransport(options, (address, request) => this.fetch(address, withoutTokens(request))),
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

  /** The next organisation's service must not get the console lines that were collected for this one. */
  private leaveService(): void {
    this.sdk?.getCurrentScope().setClient(undefined);
    this.sdk?.getIsolationScope().clearBreadcrumbs();
    this.sdk = undefined;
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
