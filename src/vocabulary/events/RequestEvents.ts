import { eventTable } from '../eventTable';

/**
 * `tokenError` carries the server's error {code} when a request's token is not accepted, and that token. `noAnswer` comes
 * when a request got none, of whatever server. After `tokenRenewed`, what was refused for the former token may be asked again.
 */
export const RequestEvents = eventTable('request', [
  'noAuthRequest',
  'tokenError',
  'serverErrorRequest',
  'noAnswer',
  'tokenRenewed',
]);
