import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { ServerCode } from '../codes/ServerCodes';

/** The code and the text that the newer servers write as JSON text into the `message` of an error. */
export function readServerError(error: unknown): { code: ServerCode; message: string } | undefined {
  if (!isPlainObject(error) || typeof error.message !== 'string') return undefined;
  try {
    const details: unknown = JSON.parse(error.message);
    if (!isPlainObject(details)) return undefined;
    const { errorCode, code, message } = details;
    return {
      code: (errorCode || code) as ServerCode,
      message: typeof message === 'string' || typeof message === 'number' ? String(message) : '',
    };
  } catch {
    return undefined;
  }
}
