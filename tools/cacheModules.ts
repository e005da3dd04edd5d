import type { Plugin } from 'vite';

/**
 * Every unit test file gets a page of its own, which loads hundreds of modules. This lets the browser keep them for the
 * run instead of revalidating each, and drops the libraries' source maps, which are larger than their code.
 */
export const cacheModules = (): Plugin => ({
  name: 'cache-modules',
  enforce: 'pre',
  // In watch mode the sources change while the browser runs.
  apply: () => process.argv.includes('run'),
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      if (request.headers['sec-fetch-dest'] === 'script') {
        const setHeader = response.setHeader.bind(response);
        response.setHeader = (name, value) => setHeader(name, name === 'Cache-Control' ? 'max-age=3600' : value);
      }
      next();
    });
  },
  transform: {
    filter: { id: /node_modules\/\.vite\// },
    handler: (code) => ({ code, map: { mappings: '' } }),
  },
});
