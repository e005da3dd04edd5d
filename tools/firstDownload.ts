import type { Plugin, Rolldown } from 'vite';

const LOGIN_CHUNK = 'login';

/**
 * Each group takes the module that it names and all that this imports, except what an earlier group has taken. Left to
 * itself the bundler would cut the same code into a file for each set of screens that share it, and every new screen
 * would add requests to the start.
 */
const GROUPS = [
  { name: 'start', test: /index\.html$/ },
  { name: LOGIN_CHUNK, test: /drawLoginScreen\.tsx$/ },
  // Loaded before a login if a service is configured that hears of visitors, too. All pages need it, so its name must
  // not be one that ad blockers stop.
  { name: 'usage', test: /startAnalytics\.ts$/ },
  // What everybody loads behind the login, and then what many screens share.
  { name: 'pages', test: /(lateParticipants|startData|drawDashMenu)\.tsx?$/ },
  { name: 'common', test: /./, minShareCount: 6 },
];

/**
 * Lets Chromium compile a whole file in the background while it downloads. Otherwise each function is compiled on the
 * page's thread at its first call.
 */
const COMPILE_AT_ONCE = '//# allFunctionsCalledOnLoad';

const output: Rolldown.OutputOptions = {
  codeSplitting: { groups: GROUPS },
  postBanner: ({ name }) => (name === 'index' || name === LOGIN_CHUNK ? COMPILE_AT_ONCE : ''),
};

/** Packs what is needed until one can log in into two files, and lets the page ask for both at once. */
export function firstDownload(): Plugin {
  return {
    name: 'first-download',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output } } }),
    // It counts only before all code, and Vite puts a line above it. Swapping the two keeps the source map right.
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const secondLine = new RegExp(`^(.*\\n)(${COMPILE_AT_ONCE}\\n)`);
        for (const file of Object.values(bundle)) {
          if (file.type === 'chunk') file.code = file.code.replace(secondLine, '$2$1');
        }
      },
    },
    // Somebody who is logged in needs this file too: most of it is React and the theme.
    transformIndexHtml(_html, { bundle = {} }) {
      const login = Object.values(bundle).find((file) => file.type === 'chunk' && file.name === LOGIN_CHUNK);
      if (!login) throw new Error('The build has no chunk of the login screen to preload.');
      const attrs = { rel: 'modulepreload', crossorigin: true, fetchpriority: 'low', href: `/${login.fileName}` };
      return [{ tag: 'link', attrs, injectTo: 'head' }];
    },
  };
}
