import { makeLogger } from '~/kernel/base/makeLogger';
import type { PageId } from '~/vocabulary/PageId';
import { attempt } from './attempt';
import { PageInstanceStorage } from './PageInstanceStorage';

/** The first segment of an address that may have a rule: a page, or one of the few addresses without a page. */
export type GuardedName = PageId | 'start' | 'workks' | 'remarks-filters';
/** The constant false leaves the decision to the page. A function receives the first segment of the address. */
export type AccessRule = boolean | ((segment: string) => boolean | undefined);
export type AccessRules = Readonly<Partial<Record<GuardedName, AccessRule>>>;

const logger = makeLogger('page-auth');

export function makeCheckAuth(pages: Pick<typeof PageInstanceStorage, 'findByAddress'> = PageInstanceStorage) {
  /** Until a table is installed, every page is open. */
  let table: Map<string, AccessRule> | undefined;
  let isSet = false;

  function ruleFor(segment: string): boolean | undefined {
    if (!table) return true;
    const rule = table.get(segment);
    return typeof rule === 'function' ? rule(segment) : rule || undefined;
  }

  return {
    /** Whether a page may be opened, by its id or its address: the table decides first, then the page. */
    check(address: string | undefined): boolean {
      const segment = address?.split('/')[0] ?? '';
      const answer = ruleFor(segment);
      if (answer === false) return false;
      const page = pages.findByAddress(segment);
      // If `hasAccess` throws, the page stays closed.
      const own = page && attempt(() => page.hasAccess() ?? answer ?? false);
      return page ? Boolean(own) : Boolean(answer);
    },

    /** Installs the table, once. From then on, a page with neither a rule nor its own `hasAccess` is closed. */
    set(rules?: AccessRules): void {
      if (isSet) {
        logger.warn('trying to define rules again? not correct work of your APP. set() can be run ONCE.');
        return;
      }
      isSet = true;
      if (rules) table = new Map(Object.entries(rules));
    },

    addRule(rules: AccessRules): void {
      table ??= new Map();
      for (const [pageId, rule] of Object.entries(rules)) {
        if (table.has(pageId)) {
          logger.warn('trying to redefine rules? rule is already exist. do NOT try to define rule again');
        } else table.set(pageId, rule);
      }
    },
  };
}

/** Decides which pages may be opened. */
export const CheckAuth = makeCheckAuth();
