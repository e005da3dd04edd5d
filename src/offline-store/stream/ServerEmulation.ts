import { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { Http, type HttpClass, type SendOptions } from '~/server/older/Http';
import type { HttpAnswer, HttpResult } from '~/server/older/HttpResult';
import { processDataResponse } from '~/server/older/processDataResponse';
import { Stream, type StreamClass } from './Stream';

/** Returns the body of an answer, or nothing to refuse the request. */
type Handler = (request: string | SendOptions, options: unknown) => unknown;

const STEP_MS = 500;
const BODY_CLASS = 'emulated-server';
const REFUSAL = { error: true, code: 0, message: '{{serverEmulate.notSupport}}' };
const ANSWER: HttpAnswer = { status: 200, statusText: 'ok', responseText: '' };

/**
 * The demo mode, in which a reviewer looks at the app without the older servers: their requests are answered here, and
 * the command stream subscribes to nothing.
 */
export class ServerEmulationClass {
  /** By path below the older server's address. A path that ends in "*" stands for all that begin with it. */
  private readonly handlers = new Map<string, Handler>();
  private isOn = false;

  constructor(
    private readonly http: HttpClass = Http,
    private readonly stream: StreamClass = Stream,
  ) {}

  isEnable(): boolean {
    return this.isOn;
  }

  enable(): void {
    this.isOn = true;
    this.http.send = (first, options) => this.send(first, options);
    this.stream.subscribe = () => {};
    document.body.classList.add(BODY_CLASS);
  }

  disable(): void {
    this.isOn = false;
    // `enable` has hidden the methods of the two classes under these properties.
    Reflect.deleteProperty(this.http, 'send');
    Reflect.deleteProperty(this.stream, 'subscribe');
    document.body.classList.remove(BODY_CLASS);
  }

  showMessage(): void {
    notify('error', 'serverEmulate.notSupport');
  }

  registerEmulUrl(...args: [path: string, handler: Handler] | [Readonly<Record<string, Handler>>]): void {
    const added = args.length === 2 ? [args] : Object.entries(args[0]);
    for (const [path, handler] of added) this.handlers.set(path, handler);
  }

  private send(first: string | SendOptions, options?: SendOptions): Suspend {
    const suspend = new Suspend();
    const url = (typeof first === 'string' ? first : first.url) ?? '';
    const handler = this.findHandler(url);
    if (!handler) return suspend.reject(REFUSAL);
    setTimeout(() => {
      suspend.progressing(5, 10);
      setTimeout(() => {
        const body = handler(first, options);
        if (body === undefined || body === null) return void suspend.reject(REFUSAL);
        const result = processDataResponse({ clientCode: 200, error: false, message: null }, body, ANSWER, url);
        this.settle(suspend, result);
      }, STEP_MS);
    }, STEP_MS);
    return suspend;
  }

  private settle(suspend: Suspend, result: HttpResult): void {
    if (result.error) suspend.reject(result, ANSWER);
    else suspend.resolve(result, ANSWER);
  }

  /** An exact path wins over all others, then the longest beginning. */
  private findHandler(url: string): Handler | undefined {
    const { serviceUrl } = AppConfig.server;
    if (!serviceUrl || !url.includes(serviceUrl)) return undefined;
    const path = url.slice(url.indexOf(serviceUrl) + serviceUrl.length).replace(/^\//, '');
    const beginning = [...this.handlers.keys()]
      .filter((pattern) => pattern.endsWith('*') && path.startsWith(pattern.slice(0, -1)))
      .reduce((best, pattern) => (pattern.length > best.length ? pattern : best), '');
    return this.handlers.get(path) ?? this.handlers.get(beginning);
  }
}

export const ServerEmulation = new ServerEmulationClass();
