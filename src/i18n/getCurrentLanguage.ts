import { translate } from './translate';

export const getCurrentLanguage = (): string => translate.getCurrLang();
