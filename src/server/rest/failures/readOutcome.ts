import { isForeignPage } from '~/kernel/text/isForeignPage';
import { isJson } from '~/kernel/text/isJson';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { TokenError } from '~/vocabulary/events/RequestEvents';
import { getServerErrorCode } from '../codes/getServerErrorCode';
import { getServerErrorMessage } from '../codes/getServerErrorMessage';
import { NO_CONNECTION_CODE, type RequestFailure } from './RequestFailure';
import { RequestUtils } from '../RequestUtils';
import { ServerCodes } from '../codes/ServerCodes';

export interface ServerAnswer {
  status: number;
  headers?: unknown;
  data: unknown;
}

type Outcome =
  | { isDone: true; body: unknown }
  | { isDone: false; failure?: RequestFailure; /** Set if the token was refused. */ tokenError?: TokenError };

const RECORD_OR_LIST = /^\s*(?:\{|\[\s*[{["])/;
/**
 * A proxy may pass on half an answer as a whole one. The HTTP client leaves as text what it cannot parse, and whoever
 * reads a list of photos before he adds one would take it for empty.
 */
const isCutOff = (data: unknown) => typeof data === 'string' && RECORD_OR_LIST.test(data) && !isJson(data);

const isAccepted = ({ status }: ServerAnswer) => status >= 200 && status < 300;

const failed = (failure?: RequestFailure, tokenError?: TokenError): Outcome => ({ isDone: false, failure, tokenError });

/** With `responseType: 'text'`, an error body arrives as unparsed JSON. */
function readBody(data: unknown): RequestFailure | undefined {
  if (typeof data !== 'string') return isPlainObject(data) ? data : undefined;
  try {
    const parsed: unknown = JSON.parse(data);
    return isPlainObject(parsed) ? parsed : undefined;
  } catch {
    return undefined;
  }
}

/** The server reports some errors with a 2xx status. */
function readEnvelope(body: RequestFailure): RequestFailure | undefined {
  if (!body.error && !(body.code && body.message)) return undefined;
  const code = body.code || getServerErrorCode(body);
  return { ...body, code, message: getServerErrorMessage(body) || ServerCodes.process(code, '') };
}

/**
 * Classifies a response as success or failure. Without `answer`, it is a lost connection if `clientText` is given, and
 * a cancelled request otherwise. A foreign page and half an answer count as a lost connection. Errors are classified by
 * the `status` inside the body, not by the HTTP status, unless that asks for a pause.
 */
export function readOutcome(answer?: ServerAnswer, clientText?: string): Outcome {
  if (!answer) return failed(clientText ? { code: NO_CONNECTION_CODE, message: clientText } : undefined);

  const body = readBody(answer.data);
  if (isAccepted(answer)) {
    const isUnusable = isForeignPage(answer.data) || isCutOff(answer.data);
    if (isUnusable) return failed({ code: NO_CONNECTION_CODE, message: 'system.checkServConn' });
    const envelope = body && readEnvelope(body);
    return envelope ? failed(envelope) : { isDone: true, body: answer.data };
  }
  if (RequestUtils.isForbiddenStatus(body?.status)) return failed({ ...body, message: 'system.forbiddenError' });
  if (body && RequestUtils.isUnauthorizedStatus(body.status)) {
    return failed({ ...body, message: 'system.errorHttpParse' }, RequestUtils.getTokenError(body));
  }
  const { status, headers, data } = answer;
  if (body?.message) {
    // A proxy knows nothing of the `status` that the server writes into its bodies.
    const pause = RequestUtils.isBusyStatus(status) && { status };
    return failed({ ...body, ...pause, message: getServerErrorMessage(body) });
  }
  return failed({ status, headers, data });
}
