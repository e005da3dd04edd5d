import type { PageList } from '~/page-framework/pages/PageList';

/** The `pages.ts` of every folder, in the order of their paths. */
export const pageLists = Object.values(
  import.meta.glob<PageList>('/src/**/pages.ts', { import: 'pages', eager: true }),
);
