import type { PageId } from '~/vocabulary/PageId';
import { PolicyType } from '~/vocabulary/PolicyType';
import { StoreMode } from '~/vocabulary/StoreMode';

export interface ProjectTab {
  pageId: PageId;
  access: PolicyType;
  modes: readonly StoreMode[];
}

const ALWAYS = [StoreMode.MAIN, StoreMode.RESTORE];
const WITHOUT_ARCHIVE = [StoreMode.MAIN];

/** The sections of a project, in the order of the cells of "project/tab-header". */
export const projectTabs: readonly ProjectTab[] = [
  { pageId: 'project-works', access: PolicyType.page_works, modes: ALWAYS },
  { pageId: 'project-psd', access: PolicyType.page_dcd, modes: ALWAYS },
  { pageId: 'project-remarks', access: PolicyType.page_remarks, modes: ALWAYS },
  { pageId: 'project-ic', access: PolicyType.page_ic, modes: WITHOUT_ARCHIVE },
  { pageId: 'project-analytics', access: PolicyType.page_analytics, modes: WITHOUT_ARCHIVE },
  { pageId: 'project-settings', access: PolicyType.page_settings, modes: WITHOUT_ARCHIVE },
];
