import { CommonLogger } from '~/kernel/base/CommonLogger';
import { latestOnly } from '~/kernel/values/latestOnly';
import { ApplicationState } from '~/access/ApplicationState';
import type { PageId } from '~/vocabulary/PageId';

/** Where the user is, as the address tells it. */
export interface Place {
  pageId: PageId | undefined;
  projectId: string | undefined;
  folderId: string | undefined;
  /** Some pages know their project although the address doesn't name it. */
  askPage?: () => Promise<string | null | undefined> | string | null | undefined;
}

type State = Pick<typeof ApplicationState, 'getCurrentProjectId' | 'setCurrentProjectId' | 'setCurrentFolderId'>;

const OUTSIDE_PROJECTS: readonly PageId[] = ['dashboard-projects', 'favorite'];

const detections = latestOnly();

/** Sets the current project and folder from the address. Synchronous, unless `askPage` has to be called. */
export async function detectCurrentIds(place: Place, state: State = ApplicationState): Promise<void> {
  const isNewest = detections.next();
  const isOutside = OUTSIDE_PROJECTS.some((id) => id === place.pageId);
  let projectId = isOutside ? null : place.projectId || state.getCurrentProjectId();
  if (!projectId && !isOutside && place.askPage) {
    try {
      projectId = (await place.askPage()) ?? null;
    } catch (failure) {
      CommonLogger.error('the page does not know its project', failure);
    }
    if (!isNewest()) return;
  }
  state.setCurrentFolderId(place.folderId || null);
  state.setCurrentProjectId(projectId);
}
