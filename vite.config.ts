import { defineConfig } from 'vite';
import { cacheDir } from './tools/cacheDir.ts';
import { buildConstants } from './tools/buildConstants.ts';

export default defineConfig(({ mode }) => ({
  cacheDir: cacheDir(),
  define: buildConstants(mode === 'production'),
  resolve: { tsconfigPaths: true },
  build: { target: 'es2022', sourcemap: true },
}));
