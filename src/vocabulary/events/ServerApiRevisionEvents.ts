import { eventTable } from '../eventTable';

/**
 * Whether the app and the server speak the same version. `changed`: the new state; `clientRevisionChanged` has it asked
 * anew whether this app is too old.
 */
export const ServerApiRevisionEvents = eventTable('server-api-revision', {
  changed: 'changed',
  clientRevisionChanged: 'crChanged',
});
