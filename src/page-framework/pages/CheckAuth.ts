import { makeLogger } from '~/kernel/base/makeLogger';
import { attempt } from './attempt';
import { PageInstanceStorage } from './PageInstanceStorage';

/** False leaves the decision to the page. */
export type AccessRule = boolean | ((pageId: string) => boolean | undefined);
export type AccessRules = Readonly<Record<string, AccessRule>>;

const logger = makeLogger('page-auth');

export function makeCheckAuth(pages: Pick<typeof PageInstanceStorage, 'getPageById'> = PageInstanceStorage) {
  /** Until a table is installed, every page is open. */
  let table: Map<string, AccessRule> | undefined;
  let isSet = false;

  function ruleFor(pageId: string): boolean | undefined {
    if (!table) return true;
    const rule = table.get(pageId);
    return typeof rule === 'function' ? rule(pageId) : rule || undefined;
  }

  return {
    /** Whether a page may be opened, by its id or its address: the table has its say first, then the page. */
    check(address: string | undefined): boolean {
      const pageId = address?.split('/')[0] ?? '';
      const answer = ruleFor(pageId);
      if (answer === false) return false;
      const page = pages.getPageById(pageId);
      // A page that fails to answer stays closed.
      const own = page && attempt(() => page.hasAccess() ?? answer ?? false);
      return page ? Boolean(own) : Boolean(answer);
    },

    /** Installs the table, once. Pages without a rule or an answer of their own are closed from then on. */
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
