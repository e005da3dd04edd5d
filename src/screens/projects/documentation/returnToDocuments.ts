import { ApplicationState } from '~/access/ApplicationState';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';

/** The way back from a page that the documentation has opened: to the folder or project that was shown there. */
export function returnToDocuments(): void {
  const pj = ApplicationState.getCurrentProjectId() ?? undefined;
  const place = RouteCommander.getKey('back-id');
  Route.pushState(addressOf('project-psd', { pj, ...(place && place !== pj && { fd: place }) }));
}
