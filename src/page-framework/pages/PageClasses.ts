import type { PageId } from '~/vocabulary/PageId';
import type { BasePageClass } from './BasePageClass';

/**
 * The classes of the pages whose own methods other code calls, by page id. The `pages.ts` that makes such a page adds
 * its line here with `declare module`.
 */
export interface PageClasses {}

export type PageOf<Id extends PageId> = Id extends keyof PageClasses ? PageClasses[Id] : BasePageClass;
