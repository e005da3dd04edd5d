import { Broadcast } from '~/kernel/base/Broadcast';
import { ApplicationState } from '~/access/ApplicationState';
import { Navigation } from '~/page-framework/pages/Navigation';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { type RouteArguments, RouteCommander } from '~/page-framework/router/RouteCommander';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import type { PageId } from '~/vocabulary/PageId';
import { TaskFiltersStore } from '../tasks/filters/TaskFiltersStore';
import { EditorState } from './EditorState';

export interface SheetFilters {
  planId?: string;
  sheetId?: string;
}

let shown: SheetFilters | undefined;

/** What the pages around the plan editor ask of it. */
export const EditorHelper = {
  install(): void {
    Broadcast.on(PlanLoaderEvents.onSheetMetaLoaded, (sheetId) => {
      shown = { planId: EditorState.getCurrentPlanId(), sheetId };
    });
    Broadcast.on(CalverinEvents.onLogout, () => {
      shown = undefined;
    });
  },

  /**
   * The user's task filters, with the sheet that the editor shows, or showed last. After a reload of the app the
   * address still names it.
   */
  getFilters(): SheetFilters & Record<string, unknown> {
    const values: Record<string, unknown> = {};
    TaskFiltersStore.processFiltersValues(values);
    return { ...values, ...(shown ?? { planId: RouteCommander.getKey('pl'), sheetId: RouteCommander.getKey('st') }) };
  },

  isEditorClosed: (): boolean => Navigation.getCurrentPage()?.id !== 'editor',

  /** Opens a page around the editor. Its address names the sheet, so that the way back leads to it. */
  navigate(pageId: PageId, args: RouteArguments = {}): void {
    const { planId, sheetId } = EditorHelper.getFilters();
    Route.pushState(addressOf(pageId, { ...(planId && { pl: planId }), ...(sheetId && { st: sheetId }), ...args }));
  },

  /** The project whose plans are listed, and the open folder in it. */
  getProjectData: (): { projectId?: string; folderId?: string } => ({
    projectId: RouteCommander.getKey('pj') ?? ApplicationState.getCurrentProjectId() ?? undefined,
    folderId: RouteCommander.getKey('fd'),
  }),

  /** Goes back in the list of plans: from a folder to the list around it, else to the sheet. */
  processBackAction(pageId: PageId, folder?: { parentId?: string; parentType?: string } | null): void {
    if (!folder) return EditorHelper.navigate('editor');
    const { projectId } = EditorHelper.getProjectData();
    const parent = folder.parentType === 'folder' ? { fd: folder.parentId } : {};
    EditorHelper.navigate(pageId, { pj: projectId, ...parent });
  },
};
