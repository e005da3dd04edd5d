import { defineConfig } from 'vite';
import { cacheDir } from './tools/cacheDir.ts';
import { buildConstants } from './tools/buildConstants.ts';

export default defineConfig(({ mode }) => ({
  cacheDir: cacheDir(),
  define: buildConstants(mode === 'production'),
  resolve: { tsconfigPaths: true },
  build: {
    target: 'es2022',
    sourcemap: true,
    // The local server puts the simulated phone on pages that ask for it; a deployment does without.
    ...(mode === 'local-server' && {
      rolldownOptions: {
        input: { index: 'index.html', phone: 'local/phone/main.ts' },
        output: { entryFileNames: ({ name }) => (name === 'phone' ? 'phone.js' : 'assets/[name]-[hash].js') },
      },
    }),
  },
}));
