import { Helper } from '~/kernel/Helper';
import { toNumberText } from '~/kernel/text/toNumberText';
import { toTypedNumberText } from '~/i18n/toTypedNumberText';

/**
 * A sheet's scale is a positive number: the typed one, or that of a line with the typed `length`. Anything else would make every measured
 * length useless.
 */
export function toScale(typed: string, length = 1): number {
  // The keyboard of a phone offers a comma only as the decimal mark.
  const text = Helper.isMobile ? toNumberText(typed) : toTypedNumberText(typed);
  const scale = Math.abs(Number(text) / length);
  return Number.isFinite(scale) && scale > 0 ? scale : 1;
}
