import type { PageId } from '~/vocabulary/PageId';

/** The pages that the side menu leads to. */
export const PAGE_ID = {
  PROJECTS: 'dashboard-projects',
  MS_PROJECT: 'msp-tasks',
  FAVORITE: 'favorite',
  REPORT: 'report-list',
  SCHEDULE: 'schedule',
  CHECKBOARD: 'checkboard-list',
  CHECKLIST: 'checklist-types',
  FORM_INSTANCE: 'formInstance-types',
  VIEW_LIST: 'view-list',
  VIEW: 'view',
  HELP: 'help',
  SETTINGS: 'app-settings',
  USER: 'user',
} as const satisfies Record<string, PageId>;
