import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { translate } from './translate';

/** Translates a key whose text is markup. The values for its "%s" are raw text, and are escaped here. */
export const translateMarkup = (key: string, ...values: string[]): EscapedHtml =>
  translate.getTranslate(translate.isExist(key) ? key : escapeHtml(key), ...values.map(escapeHtml)) as EscapedHtml;
