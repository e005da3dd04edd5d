import { busEvent, eventTable } from '../../eventTable';

/** Login and logout of the app. */
export const CalverinEvents = eventTable('calverin', {
  /** `appStarted` is true when a stored user is announced at the start. */
  onLogin: busEvent<[login: { appStarted?: boolean }]>(),
  onLogout: busEvent(),
});
