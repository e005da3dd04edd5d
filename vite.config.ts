import { defineConfig } from 'vite';
import { cacheDir } from './tools/cacheDir.ts';
import { buildConstants } from './tools/buildConstants.ts';

export default defineConfig(({ mode }) => ({
  cacheDir: cacheDir(),
  define: buildConstants(mode === 'production'),
  // The slim one lacks requests and animations, which nothing here uses.
  resolve: { tsconfigPaths: true, alias: [{ find: /^jquery$/, replacement: 'jquery/slim' }] },
  build: {
    target: 'es2022',
    sourcemap: true,
    rolldownOptions: {
      // Libraries mark their files with "use client", which means nothing to an app without a rendering server.
      onLog: (level, log, report) => (log.code === 'MODULE_LEVEL_DIRECTIVE' ? undefined : report(level, log)),
      // What the local server adds to the app's page; a deployment does without.
      ...(mode === 'local-server' && {
        input: { index: 'index.html', phone: 'local/phone/main.ts', gallery: 'local/gallery/main.tsx' },
        output: { entryFileNames: ({ name }) => (name === 'index' ? 'assets/[name]-[hash].js' : '[name].js') },
      }),
    },
  },
}));
