const TEXT = '\u0001';
const TEXT_END = '\u0000';
const NUMBER = '\u0002';

function encodeNumber(digits: string): string {
  const significant = digits.replace(/^0+/, '');
  return NUMBER + String.fromCharCode(significant.length) + significant;
}

/**
 * A text whose plain order is the natural order of names. Names compare piece by piece, texts before numbers: a number is
 * written behind the count of its digits, a text with an end mark below every letter. That makes a comparison of two names
 * one comparison of strings.
 */
export function naturalKey(name: unknown): string {
  // The mark in front makes names that begin with a digit come first.
  return `_.${String(name)}`.trimEnd().replace(/[0-9]+|[^0-9]+/g, (piece) => {
    if (/^[0-9]/.test(piece)) return encodeNumber(piece);
    const text = piece.replace(/\s+/g, ' ').trim();
    return text ? TEXT + text + TEXT_END : encodeNumber('0');
  });
}
