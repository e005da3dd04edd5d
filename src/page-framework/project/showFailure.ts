import type { RequestFailure } from '~/server/rest/RequestFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';

/** Tells the user why his request failed. */
export const showFailure = (failure: unknown): void =>
  RequestUtils.showRequestError(failure, (failure as RequestFailure | undefined)?.message);
