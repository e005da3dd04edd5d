import { Broadcast } from '~/kernel/base/Broadcast';
import { openWindow } from '~/kernel/device/outside/openWindow';
import { notify } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { debounce } from '~/kernel/values/debounce';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { describePlace } from './describePlace';
import { ItemPrompts } from './ItemPrompts';
import { ItemRules } from './ItemRules';
import { leaveLostPlace } from './leaveLostPlace';
import { loadDescendants } from './loadDescendants';
import { ProjectBack } from './ProjectBack';
import { readPlace } from './readPlace';
import { RemovedBanner } from './RemovedBanner';
import { TabRegistry } from './TabRegistry';
import { TabStrip } from './TabStrip';

/** Who waits for a report may be looking elsewhere when it is ready. */
const SHOWN_MS = 30_000;

const registry = new TabRegistry();
const banner = new RemovedBanner();

/** What the pages of a project share. */
export const ProjectHelper = {
  ...TabStrip,
  ...ProjectBack,
  ...ItemRules,
  ...ItemPrompts,
  registerRouteCmd: registry.add.bind(registry),
  updateRemovedItem: banner.update.bind(banner),
  getFromContextProviderInsteadProjectCollection: debounce(loadDescendants),

  install(): void {
    registry.install();
    leaveLostPlace();
    Broadcast.on(CalverinEvents.onLogout, () => banner.forget());
  },

  _getCurrentProject: () => ApplicationState.currentProject,
  _getCurrentParent: () => readPlace(ApplicationState.getCurrentParentId()),

  /** Returns undefined when the project cannot be read. */
  async getProjectById(id: string | null | undefined): Promise<Project | undefined> {
    try {
      return await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
    } catch (failure) {
      logFailure('a project could not be read', failure);
      return undefined;
    }
  },

  isRootById: async (id: string): Promise<boolean> => ItemRules.isRoot(await ProjectHelper.getProjectById(id)),

  /** Returns HTML: the names from the root down to the item, as far as `ProjectsCollection` has them. */
  getPathToEl: (id: string): string => escapeHtml(describePlace(id)),

  /** Opens a download in a new window. If that is blocked, shows a notice with the link. */
  prepareDownloadContext(url: string, messageKey: string): void {
    if (openWindow(url)) return;
    notify('info', translate.getTranslate(messageKey, escapeHtml(url)), { autoHideDuration: SHOWN_MS });
  },
};
