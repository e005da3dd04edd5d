import { eventTable } from '../eventTable';

/** The first load of the user's data. `_onLoadError`: the message. */
export const ProjectsLoadEvents = eventTable('projects-load', ['_onLoaded', '_onLoadError', 'onStarted', 'onStopped']);
