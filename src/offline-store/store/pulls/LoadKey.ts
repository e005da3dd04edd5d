/** The lists of the first load, in the order in which they are stored: a list comes before those that depend on it. */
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
