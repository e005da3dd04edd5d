import cyrillic from '@fontsource-variable/inter/files/inter-cyrillic-wght-normal.woff2?url';
import latin from '@fontsource-variable/inter/files/inter-latin-wght-normal.woff2?url';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/CalverinEvents';

const FILES = [
  { url: latin, unicodeRange: 'U+0000-00FF, U+2000-206F, U+20AC, U+2122, U+2191, U+2193, U+2212' },
  { url: cyrillic, unicodeRange: 'U+0301, U+0400-045F, U+0490-0491, U+04B0-04B1, U+2116' },
];

/**
 * Fetches the app's typeface, which is too heavy for the first download. It takes over at the login: before, it would change
 * the form under the user's fingers.
 */
export function installFont(): void {
  for (const { url, unicodeRange } of FILES) {
    const face = new FontFace('Inter', `url("${url}")`, { weight: '100 900', display: 'swap', unicodeRange });
    // Without it the system's typeface draws.
    face.load().catch(() => {});
    const use = () => void document.fonts.add(face);
    if (CurrentUser.isLoggedIn()) use();
    else Broadcast.one(CalverinEvents.onLogin, use);
  }
}
