import { toNumberText } from '~/kernel/text/toNumberText';
import { translate } from './translate';

/** In English, a comma divides the thousands: "12,500" is no 12.5. Any other comma is a decimal mark there, too. */
const GROUPED = /^[-\u2212\u2013]?[1-9]\d{0,2}(?:,\d{3})+(?!\d)/;

/** Like `toNumberText`, for what the user has typed or pasted in his own language. */
export function toTypedNumberText(typed: string): string {
  const text = typed.trim();
  const isEnglish = translate.getCurrLang() === 'en';
  return toNumberText(isEnglish ? text.replace(GROUPED, (number) => number.replaceAll(',', '')) : text);
}
