/** The older pages in the order in which they are made, and drawn anew. */
export const PAGE_IDS = [
  ...['camera', 'select-week', 'help', 'select-time', 'app-settings', 'user', 'project-no-data', 'dashboard-projects'],
  ...['select-date', 'login', 'successLogin', 'sheet-tasks', 'editor', 'project-plans', 'plan-sheets', 'project-works'],
  ...['project-settings', 'project-psd', 'project-all-psd', 'project-ic', 'select-users', 'project-remarks'],
  ...['favorite', 'project-attachments', 'select-user', 'edit-task', 'msp-tasks', 'msp-task-tasks'],
  ...['msp-task-comments', 'dash-menu', 'unit-scale', 'task-job-type-popup', 'task-contract-popup', 'layers'],
  ...['plan-options', 'bim-object', 'task-create-popup', 'subplans', 'search', 'psd-create-popup', 'org-users-popup'],
  ...['orgs-popup', 'org-info', 'show-task-attach-preview', 'filters', 'project-analytics', 'new-item-name-popup'],
  ...['report-list', 'schedule', 'checkboard-list', 'checkboard', 'checklist-types', 'checklist-instances'],
  ...['formInstance-types', 'formInstance-instances', 'view-list', 'view'],
];
