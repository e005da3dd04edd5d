import { defineConfig } from 'vite';
import { cacheDir } from './tools/cacheDir.ts';

export default defineConfig({
  cacheDir: cacheDir(),
  resolve: { tsconfigPaths: true },
  build: { target: 'es2022', sourcemap: true },
});
