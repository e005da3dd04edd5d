import { readServerError } from '../failures/readServerError';
import { ServerCodes } from './ServerCodes';

/** The user's text for an error of the newer servers; empty when it cannot be read. */
export function getServerErrorMessage(error: unknown): string {
  if (typeof error === 'string') return error;
  const details = readServerError(error);
  return details ? ServerCodes.process(details.code, details.message) : '';
}
