const TEXT = '\u0001';
const TEXT_END = '\u0000';
const NUMBER = '\u0002';

const ODD_BLANKS = /\s{2,}|[^\S ]/g;

function encodeNumber(digits: string): string {
  const significant = digits[0] === '0' ? digits.replace(/^0+/, '') : digits;
  return NUMBER + String.fromCharCode(significant.length) + significant;
}

function encodeText(piece: string): string {
  const text = piece.trim();
  if (text) return TEXT + text + TEXT_END;
  // Blanks between two numbers count as a number, so "A1-2" comes before "A1 2".
  return piece && encodeNumber('0');
}

/**
 * A text whose plain order is the natural order of names. Names compare piece by piece, texts before numbers: a number is
 * written behind the count of its digits, a text with an end mark below every letter. That makes a comparison of two names
 * one comparison of strings.
 */
export function naturalKey(name: unknown): string {
  // The mark in front makes names that begin with a digit come first.
  const text = `_.${String(name)}`.trimEnd().replace(ODD_BLANKS, ' ');
  const pieces = text.split(/([0-9]+)/);
  return pieces.map((piece, index) => (index % 2 ? encodeNumber(piece) : encodeText(piece))).join('');
}
