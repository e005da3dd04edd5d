import { isRequestFailure } from './isRequestFailure';

/**
 * Whether somebody else has refused a request for our server, which may only be away for a while: a load balancer or a
 * company's network sends a page, a few plain words such as "404 page not found", or nothing. Our servers explain each
 * refusal in a record, with a status or a code.
 */
export const isFromProxy = (failure: unknown): boolean =>
  isRequestFailure(failure) && (typeof failure.data === 'string' || (!failure.status && !failure.code));
