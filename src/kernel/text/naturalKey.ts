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
 * Returns a sort key: comparing two keys as plain strings gives the natural order of the names. A name is split into
 * texts and numbers, and texts sort first. Each number is prefixed with its count of digits, and each text ends with a
 * mark that sorts below every letter.
 */
export function naturalKey(name: unknown): string {
  // The mark in front makes names that begin with a digit come first.
  const text = `_.${String(name)}`.trimEnd().replace(ODD_BLANKS, ' ');
  const pieces = text.split(/([0-9]+)/);
  return pieces.map((piece, index) => (index % 2 ? encodeNumber(piece) : encodeText(piece))).join('');
}
