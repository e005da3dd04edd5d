/** Office programs write a long minus, or one that never ends a line, and dictation the word. */
const MINUS = /[\u2010-\u2013\u2212]|^\s*(?:минус|minus)(?=\s*\d)/gi;
/** A blank within a number divides its thousands. Any other, like a tab, stands between two cells of a table. */
const BLANK = /(?<!\d\s*)[^\S\t]|[^\S\t](?!\s*\d)|[^\S\t](?=\s*\d{3}(?!\d))/g;
/** A fraction such as "½" belongs to the number. */
const UNIT = /^[^\d¼-¾⅐-⅞.-]+|[^\d¼-¾⅐-⅞.-]+$/g;

/**
 * A number as JavaScript reads it, from a text that was typed or copied: "1 234,5 m" gives "1234.5". What is no number
 * stays none, such as "10x20". A text without any digit leaves an empty one, which `Number` takes for 0.
 */
export const toNumberText = (text: string): string =>
  text.replace(MINUS, '-').replaceAll(',', '.').replace(BLANK, '').replace(UNIT, '');
