import { eventTable } from '../eventTable';

/** Login and logout of the app. `onLogin` carries {appStarted}: true when a stored user is announced at the start. */
export const CalverinEvents = eventTable('calverin', ['onLogin', 'onLogout']);
