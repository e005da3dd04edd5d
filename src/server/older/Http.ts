import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { Suspend } from '~/kernel/base/Suspend';
import { GATEWAY_TIMEOUT } from '~/server/rest/failures/RequestFailure';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import type { HttpAnswer, HttpResult } from './HttpResult';
import { processDataResponse } from './processDataResponse';
import { statusMessage } from './statusMessage';
import { type TransferOptions, transfer } from './transfer';

export interface SendOptions extends TransferOptions {
  /**
   * How many times a failed request is resent, without delay. Use it only for a request that may safely arrive twice.
   */
  resend?: number;
  /** Returns the unparsed response text as `response`. A failure is not reported to `ServerCodes`. */
  returnRaw?: boolean;
  /** With "json", a body without the server's envelope becomes `response` as a whole. */
  dataType?: 'html' | 'json';
  /** With false, `post` sends its data without `JSON.stringify`. */
  stringify?: boolean;
  /** Replaces the message of a request that was not answered in time. */
  timeoutErrorMessage?: string;
}

export type AnswerReader = (
  result: Partial<HttpResult>,
  body: unknown,
  answer: HttpAnswer,
  url: string | undefined,
  token: string | undefined,
) => HttpResult;

export const JSON_CONTENT = 'application/json; charset=UTF-8';

/**
 * The HTTP client of the older code. Its `Suspend` resolves or rejects with an `HttpResult` and the `HttpAnswer`, and
 * reports progress as total and transferred bytes. Aborting or stopping it cancels the request.
 */
export class HttpClass {
  constructor(
    private read: AnswerReader = processDataResponse,
    private readonly bus: EventBus = Broadcast,
  ) {}

  send(first: string | SendOptions, options?: SendOptions): Suspend {
    const settings = typeof first === 'string' ? { ...options, url: first } : first;
    const suspend = new Suspend();
    let resendsLeft = settings.resend ?? 0;
    let abort = () => {};

    const transmit = () => {
      abort = transfer(
        settings,
        (total, done) => suspend.progressing(total, done),
        (answer) => {
          if (!isAccepted(answer) && resendsLeft-- > 0) return transmit();
          if (!answer.status) this.bus.trig(RequestEvents.noAnswer);
          const result = this.makeResult(answer, settings);
          const isLate = answer.statusText === 'timeout' || answer.status === GATEWAY_TIMEOUT;
          if (isLate) result.message = settings.timeoutErrorMessage ?? result.message;
          if (result.error) suspend.reject(result, answer);
          else suspend.resolve(result, answer);
        },
      );
    };
    transmit();
    return suspend.aborted(() => abort()).stopped(() => abort());
  }

  get(first: string | SendOptions, options?: SendOptions): Suspend {
    return typeof first === 'string'
      ? this.send(first, { ...options, type: 'GET' })
      : this.send({ ...first, type: 'GET' });
  }

  post(url: string, data?: unknown, options?: SendOptions): Suspend {
    const body = options?.stringify === false ? data : JSON.stringify(data);
    return this.send(url, { contentType: JSON_CONTENT, processData: false, ...options, type: 'POST', data: body });
  }

  setProcess(reader: AnswerReader): void {
    this.read = reader;
  }

  getMessage(status: number | null, text: string): string {
    return statusMessage(status, text);
  }

  private makeResult(answer: HttpAnswer, { url, headers, returnRaw, dataType }: SendOptions): HttpResult {
    const { status, statusText, responseText } = answer;
    const error = !isAccepted(answer);
    const body = error ? null : responseText;
    const result = { clientCode: status, error, message: statusMessage(status, statusText), time: null };
    if (returnRaw) return { ...result, response: body };
    return this.read(result, dataType === 'json' ? parsed(body) : body, answer, url, headers?.['x-auth-token']);
  }
}

const isAccepted = ({ status }: HttpAnswer) => status >= 200 && status < 300;

function parsed(body: string | null): unknown {
  try {
    return body && JSON.parse(body);
  } catch {
    return body;
  }
}

export const Http = new HttpClass();
