import { PathUtils } from '~/kernel/values/PathUtils';

const LANDING = /^#\/?successLogin\b/;

const queryOf = (text: string) => PathUtils.getQueryStringParams(text.split('?')[1]);
const readAddress = () => ({ ...queryOf(location.search), ...queryOf(location.hash) });

let landing: Record<string, string> = {};

/** The parameters of the page's address, before "#" and after it. */
export const AddressQuery = {
  read: (): Record<string, string> => readAddress(),

  /**
   * At the start: takes the tokens that single sign-on has put into the address out of it, before the history, the router or
   * usage analytics keep them.
   */
  install(): void {
    if (!LANDING.test(location.hash)) return;
    landing = readAddress();
    const search = landing.accessToken && location.search.includes('accessToken') ? '' : location.search;
    history.replaceState(history.state, '', `${location.pathname}${search}#/successLogin`);
  },

  /** What single sign-on has sent, once. */
  takeLanding(): Record<string, string> {
    const taken = landing;
    landing = {};
    return taken;
  },
};
