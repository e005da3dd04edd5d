import { existsSync, readFileSync } from 'node:fs';

/**
 * The constants that the build puts into the app. Only production builds take `deployment.json`: in development, in
 * tests and without that file the app talks to the local server.
 */
export function buildConstants(isProduction: boolean): Record<string, string> {
  const file = new URL('../deployment.json', import.meta.url);
  return {
    __DEPLOYMENT__: isProduction && existsSync(file) ? JSON.stringify(JSON.parse(readFileSync(file, 'utf8'))) : 'null',
    __BUILD_DATE__: String(Date.now()),
  };
}
