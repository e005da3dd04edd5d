import { Broadcast } from '~/kernel/base/Broadcast';
import { Helper } from '~/kernel/Helper';
import { ProjectsLoading } from '~/offline-store/store/ProjectsLoading';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';

const PAGE = 'project-no-data';

function open(): void {
  const isOpen = Route.getFieldValueByIndex(0) === PAGE;
  // By the address, since that is followed also while pages slide, as they do after a login.
  if (!isOpen && !ProjectsLoading.isLoaded() && PageInstanceStorage.getPageById(PAGE)) Route.pushState(`/${PAGE}`);
}

/** Opens the page that offers another try when the user's data cannot be loaded. A load that was stopped has no message. */
export function showLoadFailure(): void {
  Broadcast.on(ProjectsLoadEvents._onLoadError, (message?: string) => {
    if (message) Helper.onStartEnd(open);
  });
}
