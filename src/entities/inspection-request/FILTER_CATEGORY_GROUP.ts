/** The groups of the filter menu. */
export const FILTER_CATEGORY_GROUP = { STATUSES: 'STATUSES', DATE: 'DATE', USERS: 'USERS' } as const;

export type FILTER_CATEGORY_GROUP = (typeof FILTER_CATEGORY_GROUP)[keyof typeof FILTER_CATEGORY_GROUP];

/** The keys of their headings. */
export const FILTER_CATEGORY_GROUP_TITLE = {
  STATUSES: 'common:filterMenu.categories.statuses',
  DATE: 'common:filterMenu.categories.date',
  USERS: 'common:filterMenu.categories.users',
} as const satisfies Record<FILTER_CATEGORY_GROUP, string>;
