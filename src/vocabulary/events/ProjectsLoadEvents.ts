import { busEvent, eventTable } from '../eventTable';

/** The first load of the user's data. */
export const ProjectsLoadEvents = eventTable('projects-load', {
  _onLoaded: busEvent(),
  _onLoadError: busEvent<[message?: string]>(),
  onStarted: busEvent(),
  onStopped: busEvent(),
});
