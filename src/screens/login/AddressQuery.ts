import { Helper } from '~/kernel/Helper';
import { PathUtils } from '~/kernel/values/objects/PathUtils';

const LANDING = /^#\/?successLogin\b/;
const RESET = '#/start/reset';

const queryOf = (text: string) => PathUtils.getQueryStringParams(text.split('?')[1]);
const readAddress = () => ({ ...queryOf(location.search), ...queryOf(location.hash) });

let landing: Record<string, string> | undefined;

/** Returns the parameters that single sign-on has sent, and removes them from the address. */
function cutLanding(): Record<string, string> | undefined {
  if (!LANDING.test(location.hash)) return undefined;
  const sent = readAddress();
  const search = sent.accessToken && location.search.includes('accessToken') ? '' : location.search;
  history.replaceState(history.state, '', `${location.pathname}${search}#/successLogin`);
  return sent;
}

/** The parameters of the page's address, before "#" and after it. */
export const AddressQuery = {
  read: (): Record<string, string> => readAddress(),

  /**
   * At the start: takes the tokens of single sign-on and of a reset link out of the address, before the history or
   * usage analytics keep them.
   */
  install(): void {
    // Not sooner: the router reads the link for the login page, and a phone's browser passes it to the installed app.
    if (location.hash.startsWith(`${RESET}/`)) Helper.onStart(() => history.replaceState(history.state, '', RESET));
    landing = cutLanding();
    // A link may also reach a tab where the app is running. This listener runs before the router's, which is added
    // later.
    addEventListener('popstate', () => void (landing = cutLanding()));
  },

  /** Returns the parameters that single sign-on has sent. A second call returns {}. */
  takeLanding(): Record<string, string> {
    // On a phone the app itself writes a link's address, which raises no `popstate`.
    const taken = landing ?? cutLanding() ?? {};
    landing = undefined;
    return taken;
  },
};
