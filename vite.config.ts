import { defineConfig, type Rolldown } from 'vite';
import { cacheDir } from './tools/cacheDir.ts';
import { buildConstants } from './tools/buildConstants.ts';
import { firstDownload } from './tools/firstDownload.ts';

/** The simulated phone must run before the app. Importing a module from the app's chunk would start the app first. */
const sharedWithPhone: Rolldown.CodeSplittingGroup = {
  debugName: 'shared',
  priority: 1,
  test: (id) => !id.includes('/local/phone/'),
  name: (id, graph) =>
    graph.getModuleInfo(id)?.importers.some((by) => by.includes('/local/phone/')) ? 'shared' : null,
};

export default defineConfig(({ mode }) => ({
  cacheDir: cacheDir(),
  define: buildConstants(mode === 'production'),
  plugins: [firstDownload()],
  // The slim one lacks requests and animations, which nothing here uses.
  resolve: { tsconfigPaths: true, alias: [{ find: /^jquery$/, replacement: 'jquery/slim' }] },
  build: {
    // README.md names them.
    target: ['chrome117', 'edge117', 'firefox121', 'safari17.4'],
    // Only the first download has to be small, and a test measures it.
    chunkSizeWarningLimit: 1500,
    sourcemap: true,
    rolldownOptions: {
      // Libraries mark their files with "use client", which means nothing to an app without a rendering server.
      onLog: (level, log, report) => (log.code === 'MODULE_LEVEL_DIRECTIVE' ? undefined : report(level, log)),
      // What the local server adds to the app's page; a deployment does without.
      ...(mode === 'local-server' && {
        input: {
          index: 'index.html',
          phone: 'local/phone/main.ts',
          gallery: 'local/gallery/main.ts',
          services: 'local/services/main.ts',
        },
        output: {
          entryFileNames: ({ name }) => (name === 'index' ? 'assets/[name]-[hash].js' : '[name].js'),
          codeSplitting: { groups: [sharedWithPhone] },
        },
      }),
    },
  },
}));
