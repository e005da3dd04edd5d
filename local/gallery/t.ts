import { translate } from '~/i18n/translate';

/** The texts of this page stand where they are used: it never leaves the local server. */
export const t = (russian: string, english: string): string => (translate.getCurrLang() === 'ru' ? russian : english);
