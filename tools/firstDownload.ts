import type { Plugin } from 'vite';

const LOGIN_CHUNK = 'login';

/**
 * Each group takes the module that it names and all that this imports, except what an earlier group has taken. Left to
 * itself the bundler would cut the same code into a file for each set of screens that share it, and every new screen would
 * add requests to the start.
 */
const GROUPS = [
  { name: 'start', test: /index\.html$/ },
  { name: LOGIN_CHUNK, test: /drawLoginScreen\.tsx$/ },
];

/** Packs what is needed until one can log in into two files, and lets the page ask for both at once. */
export function firstDownload(): Plugin {
  return {
    name: 'first-download',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: GROUPS } } } } }),
    // Somebody who is logged in needs this file too: most of it is React and the theme.
    transformIndexHtml(_html, { bundle = {} }) {
      const login = Object.values(bundle).find((file) => file.type === 'chunk' && file.name === LOGIN_CHUNK);
      if (!login) throw new Error('The build has no chunk of the login screen to preload.');
      const attrs = { rel: 'modulepreload', crossorigin: true, fetchpriority: 'low', href: `/${login.fileName}` };
      return [{ tag: 'link', attrs, injectTo: 'head' }];
    },
  };
}
