import { Helper } from '~/kernel/Helper';
import { PathUtils } from '~/kernel/values/PathUtils';

const LANDING = /^#\/?successLogin\b/;
const RESET = '#/start/reset';

const queryOf = (text: string) => PathUtils.getQueryStringParams(text.split('?')[1]);
const readAddress = () => ({ ...queryOf(location.search), ...queryOf(location.hash) });

let landing: Record<string, string> = {};

/** The parameters of the page's address, before "#" and after it. */
export const AddressQuery = {
  read: (): Record<string, string> => readAddress(),

  /**
   * At the start: takes the tokens of single sign-on and of a reset link out of the address, before the history or usage
   * analytics keep them.
   */
  install(): void {
    // Not sooner: the router reads the link for the login page, and a phone's browser offers it to the installed app.
    if (location.hash.startsWith(`${RESET}/`)) Helper.onStart(() => history.replaceState(history.state, '', RESET));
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
