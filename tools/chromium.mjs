import { existsSync } from 'node:fs';

/** The browser of the tests: named in `CHROMIUM`, or found on the path. */
export const findChromium = () =>
  process.env.CHROMIUM ||
  process.env.PATH.split(':')
    .flatMap((dir) => [`${dir}/chromium`, `${dir}/chromium-browser`, `${dir}/google-chrome`])
    .find((file) => existsSync(file));
