import type { PageId } from '~/vocabulary/PageId';
import type { RouteArguments } from './RouteCommander';

/** The arguments as they stand in an address: "/pj=1/fd=2". One whose value is undefined is written as a bare key. */
export const formatArguments = (args: RouteArguments): string =>
  Object.entries(args)
    .map(([key, value]) => (value === undefined ? `/${key}` : `/${key}=${value}`))
    .join('');

/** The address of a page, for `Route.pushState` and for links: "/project-works/pj=1". */
export const addressOf = (pageId: PageId, args: RouteArguments = {}): string => `/${pageId}${formatArguments(args)}`;
