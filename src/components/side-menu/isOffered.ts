import { AppConfig } from '~/kernel/config/AppConfig';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import type { PageId } from '~/vocabulary/PageId';
import { PAGE_ID } from './PAGE_ID';

/** Only for pages that do not themselves know whether they are switched on. */
const CONDITIONS: Readonly<Partial<Record<PageId, () => unknown>>> = {
  [PAGE_ID.MS_PROJECT]: () => AppConfig.features.msproject && MsProjectTaskHelper.hasAccessInAnyProject('mspTask.read'),
  [PAGE_ID.CHECKLIST]: () => AppConfig.features.checklists,
  [PAGE_ID.FORM_INSTANCE]: () => AppConfig.features.formInstance,
};

/** Whether the configuration and the user's rights allow a page. Used by both side menus. */
export const isOffered = (pageId: PageId): boolean =>
  (!CONDITIONS[pageId] || Boolean(CONDITIONS[pageId]())) &&
  PageInstanceStorage.getPageById(pageId)?.hasAccess() !== false;
