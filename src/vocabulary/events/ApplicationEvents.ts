import { eventTable } from '../eventTable';

/** `currentProjectUpdated`: the new current project, or null. */
export const ApplicationEvents = eventTable('application', ['currentProjectUpdated']);
