import { busEvent, eventTable } from '../eventTable';
import type { Payloads } from '../payloads';

/** Whether the app and the server speak the same version. */
export const ServerApiRevisionEvents = eventTable('server-api-revision', {
  changed: busEvent<[state: Payloads['revisionState']]>(),
  /** Listeners should ask again whether this app is too old. */
  clientRevisionChanged: busEvent('crChanged'),
});
