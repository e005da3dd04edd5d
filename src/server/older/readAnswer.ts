import { translate } from '~/i18n/translate';
import { makeLogger } from '~/kernel/base/makeLogger';
import { ServerCodes } from '~/server/rest/codes/ServerCodes';
import type { HttpAnswer, HttpResult, ServerEnvelope } from './HttpResult';
import { statusMessage } from './statusMessage';

const UNREADABLE = 1000;
const EMPTY = 1001;
const NO_REQUEST = 1002;
const WRONG_CREDENTIALS = 101;

type Reading = Omit<HttpResult, 'clientCode'>;

const logger = makeLogger('httpResponse-plugin');

/**
 * Parses the server's response. `body`, a string or a parsed object, is given only for an accepted status. Otherwise
 * the error is read from `answer.responseText`.
 */
export function readAnswer(body: unknown, answer?: HttpAnswer): Reading {
  const reading = body ? readBody(body) : readRefusal(answer);
  if (answer?.status === 0 && reading.response === null) {
    return { ...reading, message: noAnswerMessage(answer.statusText) };
  }
  // For wrong credentials, `process` would show the fallback as the number of attempts left, which is unknown here.
  const fallback = reading.code === WRONG_CREDENTIALS ? '' : (reading.message ?? '');
  return { ...reading, message: ServerCodes.process(reading.code, fallback) };
}

function readBody(body: unknown): Reading {
  if (typeof body === 'string') {
    const { value, error } = parseJson(body);
    if (!error) return readEnvelope(value);
    logger.error('an answer is no JSON', error);
    return failure(UNREADABLE, body);
  }
  const isEnvelope = Boolean((body as ServerEnvelope).response);
  return readEnvelope(isEnvelope ? body : { code: 0, message: 'OK', response: body });
}

function readEnvelope(value: unknown): Reading {
  if (value === null) return failure(EMPTY, null);
  const { code, message = null, time = null, response = null } = value as ServerEnvelope;
  const isSuccess = code === 0 || code === '0';
  return isSuccess ? { code, message, time, response, error: false } : { ...failure(code, value), time };
}

function readRefusal(answer: HttpAnswer | undefined): Reading {
  if (!answer) return failure(NO_REQUEST, null);
  const { value, error } = parseJson(answer.responseText);
  if (error) return failure(UNREADABLE, null);
  if (value === null) return failure(EMPTY, null);
  const { code = null, message } = value as ServerEnvelope;
  return { ...failure(code, value), message: statusMessage(answer.status, message || answer.statusText) };
}

const failure = (code: Reading['code'], response: unknown): Reading => ({
  code,
  response,
  message: 'system.errorHttpParse',
  time: null,
  error: true,
});

function noAnswerMessage(statusText: string): string {
  return statusText.includes('timeout')
    ? translate.getTranslate('system.timeoutServConn')
    : statusMessage(0, 'system.checkServConn');
}

function parseJson(text: string): { value?: unknown; error?: unknown } {
  try {
    return { value: JSON.parse(text) };
  } catch (error) {
    return { error };
  }
}
