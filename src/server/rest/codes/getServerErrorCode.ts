import { readServerError } from '../failures/readServerError';
import type { ServerCode } from './ServerCodes';

export const getServerErrorCode = (error: unknown): ServerCode => readServerError(error)?.code;
