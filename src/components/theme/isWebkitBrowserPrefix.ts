import { Helper } from '~/kernel/Helper';

/** Whether translucent surfaces are drawn; the others are filled. */
export const isWebkitBrowserPrefix = Helper.browserPrefix === '-webkit-';
