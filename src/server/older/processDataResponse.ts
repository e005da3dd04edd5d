import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { ServerCodes } from '~/server/rest/codes/ServerCodes';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { HttpAnswer, HttpResult, ServerEnvelope } from './HttpResult';
import { readAnswer } from './readAnswer';

const logger = makeLogger('http-response');

/**
 * Fills `result` from the server's response, and reports a failure to `ServerCodes.onCode`. A late refusal of a former
 * `token` is not reported: it would end the present session.
 */
export function processDataResponse(
  result: Partial<HttpResult>,
  body: unknown,
  answer?: HttpAnswer,
  url = '',
  token?: string,
): HttpResult {
  const read = Object.assign(result, readAnswer(body, answer));
  if (read.error && (!token || token === CurrentUser.getToken())) {
    const response = read.response && ((read.response as ServerEnvelope).response ?? '');
    ServerCodes.onCode({ code: read.code, url, response });
  }
  if (AppConfig.dev.logResponse) logger.log(url, body, read);
  return read;
}
