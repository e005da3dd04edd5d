import type { PageId } from '~/vocabulary/PageId';
import { PAGE_ID } from './PAGE_ID';

/** Where the rows of the older side menu lead, by their "data-action". The app has no pages "notify" and "admin". */
export const DashMenuActions: Readonly<Record<string, PageId | 'notify' | 'admin' | undefined>> = {
  menu: undefined,
  projects: PAGE_ID.PROJECTS,
  favorite: PAGE_ID.FAVORITE,
  notify: 'notify',
  search: 'search',
  admin: 'admin',
  settings: PAGE_ID.SETTINGS,
  user: PAGE_ID.USER,
  msproject: PAGE_ID.MS_PROJECT,
  help: PAGE_ID.HELP,
  reports: PAGE_ID.REPORT,
  schedule: PAGE_ID.SCHEDULE,
  checkboardlist: PAGE_ID.CHECKBOARD,
  checklisttypes: PAGE_ID.CHECKLIST,
  forminstance: PAGE_ID.FORM_INSTANCE,
  viewlist: PAGE_ID.VIEW_LIST,
};
