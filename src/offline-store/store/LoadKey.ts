/** The lists that the first load hands out, in this order: what other items are judged by comes before them. */
export const LOAD_KEYS = [
  'permissions',
  'projects',
  'favorites',
  'users',
  'organizations',
  'contracts',
  'jobTypes',
  'categories',
  'roles',
  'sheetRelations',
  'mspTasks',
  'annotations',
  'bimObjects',
  'sheets',
  'assignments',
  'tasks',
  'comments',
  'attachments',
] as const;

export type LoadKey = (typeof LOAD_KEYS)[number];
