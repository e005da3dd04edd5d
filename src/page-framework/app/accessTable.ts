import type { AccessRules } from '../pages/CheckAuth';

const ALWAYS_OPEN = ['project-no-data', 'search', 'checklists', 'workks', 'start', 'successLogin'];

const FOR_USERS = [
  ...['user', 'help', 'dashboard-projects', 'dash-menu', 'project-works', 'project-psd', 'project-all-psd'],
  ...['project-remarks', 'project-ic', 'project-analytics', 'project-settings', 'favorite', 'plan-options'],
  ...['bim-object', 'app-settings', 'editor', 'layers', 'subplans', 'edit-task', 'sheet-tasks', 'project-plans'],
  ...['plan-sheets', 'select-time', 'select-date', 'select-week', 'select-user', 'select-users'],
  ...['project-attachments', 'remarks-filters', 'camera', 'show-task-attach-preview', 'task-create-popup'],
  ...['msp-tasks', 'msp-task-tasks', 'msp-task-comments', 'report-list', 'schedule', 'checkboard'],
  ...['checkboard-list', 'checklist-types', 'checklist-instances', 'formInstance-types', 'formInstance-instances'],
  ...['view-list', 'view'],
];

/** Who may open which page. Pages that are missing here decide for themselves. */
export const accessTable = (isLoggedIn: () => boolean, canOpenPage: (pageId: string) => boolean): AccessRules => ({
  login: () => !isLoggedIn(),
  ...Object.fromEntries(ALWAYS_OPEN.map((page) => [page, true])),
  ...Object.fromEntries(FOR_USERS.map((page) => [page, canOpenPage])),
});
