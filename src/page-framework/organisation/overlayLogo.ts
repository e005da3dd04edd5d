import { port } from '~/kernel/ports/port';

/** The element that shows the organisation's logo on the screen overlay. */
export const overlayLogo = port((): HTMLElement | undefined => undefined);
