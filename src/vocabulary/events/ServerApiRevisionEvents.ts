import { eventTable } from '../eventTable';

/**
 * Whether this version of the app works with the server's. `changed`: the new state; `clientRevisionChanged`: the answer
 * may have changed.
 */
export const ServerApiRevisionEvents = eventTable('server-api-revision', {
  changed: 'changed',
  clientRevisionChanged: 'crChanged',
});
