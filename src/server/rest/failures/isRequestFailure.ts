import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { RequestFailure } from './RequestFailure';

/** Distinguishes a failed request from a cancelled one, and from an exception of our own code. */
export const isRequestFailure = (failure: unknown): failure is RequestFailure => isPlainObject(failure);
