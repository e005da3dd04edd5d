import cyrillic from '@fontsource-variable/inter/files/inter-cyrillic-wght-normal.woff2?url';
import latin from '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2?url';

const FILES = [
  { url: latin, unicodeRange: 'U+0000-00FF, U+2000-206F, U+20AC, U+2122, U+2191, U+2193, U+2212' },
  { url: cyrillic, unicodeRange: 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116' },
];

let isInstalled = false;

/**
 * Fetches the app's typeface, which is too large for the first download. Call it once something is on the screen: the
 * system's typeface is used until the files arrive, and if they fail to.
 */
export function installFont(): void {
  if (isInstalled) return;
  isInstalled = true;
  for (const { url, unicodeRange } of FILES) {
    const face = new FontFace('Inter', `url("${url}")`, { weight: '100 900', display: 'swap', unicodeRange });
    document.fonts.add(face);
    face.load().catch(() => {});
  }
}
