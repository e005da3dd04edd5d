import { Broadcast } from '~/kernel/base/Broadcast';
import { detectCurrentIds, type Place } from '~/offline-store/project-tree/detectCurrentIds';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { RouteEvents } from '~/vocabulary/events/RouteEvents';

function detect(): void {
  const pageId = Route.getFieldValueByIndex(0);
  const page = PageInstanceStorage.getPageById(pageId ?? '') as { getProjectEntryId?: Place['askPage'] } | undefined;
  void detectCurrentIds({
    pageId,
    projectId: RouteCommander.getKey('pj'),
    folderId: RouteCommander.getKey('fd'),
    askPage: page?.getProjectEntryId?.bind(page),
  });
}

/** Has the current project and folder follow the address. */
export function followCurrentIds(): void {
  detect();
  Broadcast.on([RouteEvents.beforeChange, ProjectsLoadEvents._onLoaded], detect);
}
