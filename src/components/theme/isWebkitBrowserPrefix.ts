import { Helper } from '~/kernel/Helper';

/** Only these browsers get translucent surfaces. The others get opaque ones. */
export const isWebkitBrowserPrefix = Helper.browserPrefix === '-webkit-';
