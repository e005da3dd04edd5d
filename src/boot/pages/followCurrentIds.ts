import { Broadcast } from '~/kernel/base/Broadcast';
import { detectCurrentIds } from '~/offline-store/project-tree/detectCurrentIds';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { ProjectsLoadEvents } from '~/vocabulary/events/ProjectsLoadEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { toPageId } from '~/vocabulary/PageId';

function detect(): void {
  const segment = Route.getFieldValueByIndex(0);
  const page = PageInstanceStorage.findByAddress(segment);
  void detectCurrentIds({
    pageId: toPageId(segment),
    projectId: RouteCommander.getKey('pj'),
    folderId: RouteCommander.getKey('fd'),
    askPage: page?.getProjectEntryId?.bind(page),
  });
}

/** Keeps the current project and folder in step with the address. */
export function followCurrentIds(): void {
  detect();
  Broadcast.on([RouteEvents.beforeChange, ProjectsLoadEvents._onLoaded], detect);
}
