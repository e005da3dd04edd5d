import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';

/** The page on which a new password is set. The link in the mail ends with a token. */
const RESET_LINK = /^\/?start\/reset\/[^/]/;

export const isResetLink = (address: string): boolean => RESET_LINK.test(address);

/** Anybody can send a link: one that ends the session must not do so unasked. */
export const askToEndSession = (onYes: () => void): void =>
  ConfirmPlugin.confirm('{{app-settings.logoutConfirm}}', onYes);
