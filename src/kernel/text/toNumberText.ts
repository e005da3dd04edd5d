/**
 * A number as JavaScript reads it, from a text that was typed or copied. The decimal mark may be a comma, blanks may divide the digits,
 * and office programs write a long minus. A unit around the number goes. What stands between two digits stays, so that "10x20" is no
 * number, and not 1020.
 */
export const toNumberText = (text: string): string =>
  text
    .replace(/[\u2212\u2013]/g, '-')
    .replaceAll(',', '.')
    .replace(/\s|^[^\d.-]+|[^\d.-]+$/g, '');
