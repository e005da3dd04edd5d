/** Office programs write a long minus, or one that stays with its number at the end of a line, and dictation the word. */
const MINUS = /[\u2010-\u2013\u2212]|^\s*(?:минус|minus)(?=\s*\d)/gi;
/** A blank within a number divides its thousands. Any other, like a tab, stands between two cells of a table. */
const BLANK = /(?<!\d\s*)[^\S\t]|[^\S\t](?!\s*\d)|[^\S\t](?=\s*\d{3}(?!\d))/g;
/** A fraction such as "½" belongs to the number. */
const UNIT = /^[^\d¼-¾⅐-⅞.-]+|[^\d¼-¾⅐-⅞.-]+$/g;

/**
 * A number as JavaScript reads it, from a text that was typed or copied. The decimal mark may be a comma, blanks may divide the digits,
 * and a unit around the number goes. What stands between two digits stays, so that "10x20" is no number, and not 1020.
 */
export const toNumberText = (text: string): string =>
  text.replace(MINUS, '-').replaceAll(',', '.').replace(BLANK, '').replace(UNIT, '');
