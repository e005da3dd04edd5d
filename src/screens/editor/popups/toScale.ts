import { Helper } from '~/kernel/Helper';
import { toNumberText } from '~/kernel/text/toNumberText';
import { toTypedNumberText } from '~/i18n/toTypedNumberText';

/**
 * A sheet's scale is a positive number: the typed one, or that of a line with the typed `length`. Anything else would
 * make every measured length useless. Returns undefined for a text that is no number, such as "1:100".
 */
export function toScale(typed: string, length = 1): number | undefined {
  // The keyboard of a phone offers a comma only as the decimal mark.
  const text = Helper.isMobile ? toNumberText(typed) : toTypedNumberText(typed);
  const scale = Math.abs(Number(text || NaN) / length);
  if (Number.isNaN(scale)) return undefined;
  return Number.isFinite(scale) && scale > 0 ? scale : 1;
}
