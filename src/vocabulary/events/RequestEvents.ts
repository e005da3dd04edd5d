import { eventTable } from '../eventTable';

/**
 * `tokenError` carries the server's error {code} when a request's token is not accepted, and that token. `noAnswer` comes
 * when a request got none, of whatever server.
 */
export const RequestEvents = eventTable('request', ['noAuthRequest', 'tokenError', 'serverErrorRequest', 'noAnswer']);
