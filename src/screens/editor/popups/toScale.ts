import { toTypedNumberText } from '~/i18n/toTypedNumberText';

/**
 * A sheet's scale is a positive number: the typed one, or that of a line with the typed `length`. Anything else would make every measured
 * length useless.
 */
export function toScale(typed: string, length = 1): number {
  const scale = Math.abs(Number(toTypedNumberText(typed)) / length);
  return Number.isFinite(scale) && scale > 0 ? scale : 1;
}
