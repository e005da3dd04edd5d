import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { ServerCodes } from '~/server/rest/codes/ServerCodes';
import type { HttpAnswer, HttpResult, ServerEnvelope } from './HttpResult';
import { readAnswer } from './readAnswer';

const logger = makeLogger('http-response');

/** Fills `result` from the server's response, and reports a failure to `ServerCodes.onCode`. */
export function processDataResponse(
  result: Partial<HttpResult>,
  body: unknown,
  answer?: HttpAnswer,
  url = '',
): HttpResult {
  const read = Object.assign(result, readAnswer(body, answer));
  if (read.error) {
    const response = read.response && ((read.response as ServerEnvelope).response ?? '');
    ServerCodes.onCode({ code: read.code, url, response });
  }
  if (AppConfig.dev.logResponse) logger.log(url, body, read);
  return read;
}
