import { Helper } from '~/kernel/Helper';
import { toNumberText } from '~/kernel/text/toNumberText';
import { translate } from './translate';

/** In English, a comma divides the thousands: "12,500" is no 12.5. Any other comma is a decimal mark there, too. */
const GROUPED = /(?<![\d.,])[1-9]\d{0,2}(?:,\d{3})+(?!\d)/;
const BEGUN_GROUP = /^-?[1-9]\d*,[\d,.]*$/;

const isEnglish = () => translate.getCurrLang() === 'en';

/** Like `toNumberText`, for what the user has typed or pasted in his own language. */
export function toTypedNumberText(typed: string): string {
  const text = typed.trim();
  return toNumberText(isEnglish() ? text.replace(GROUPED, (number) => number.replaceAll(',', '')) : text);
}

/**
 * Whether the next keys may make a comma of this text one that divides thousands, as in "12,5". On a phone none does:
 * its keyboard for numbers has only the decimal mark.
 */
export const mayBecomeGrouped = (typed: string): boolean => isEnglish() && !Helper.isMobile && BEGUN_GROUP.test(typed);
