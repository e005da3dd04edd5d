const PLACE = '_';

const isDigit = (character: string) => character >= '0' && character <= '9';
const digitsOf = (text: string) => text.replace(/\D/g, '');

/** Writes digits into the groups of a mask. Any other character ends a group, so that editing one leaves the others. */
function fill(typed: string, mask: string, isAtEnd: boolean): string {
  const groups = mask.split(/[^_]/);
  const separators = mask.replaceAll(PLACE, '');
  const filled = [''];
  for (const character of typed) {
    const place = filled.length - 1;
    const isFull = filled[place]!.length === groups[place]!.length;
    if (isDigit(character) && !isFull) filled[place] += character;
    else if (filled.length < groups.length) filled.push(isDigit(character) ? character : '');
  }
  // Pads a group that was just ended: "1." becomes "01.", and the year of "05.12.26 " becomes 2026.
  const last = filled.length - 1;
  const padded = filled.map((group, place) => {
    const { length } = groups[place]!;
    const isEnded = place < last && (isAtEnd || (place === last - 1 && !filled[last]));
    return group && isEnded ? group.padStart(length, length === 4 ? '2000' : '0') : group;
  });
  return padded.map((group, place) => (place ? separators[place - 1] : '') + group).join('');
}

/** Returns the text and the caret position of a field with a mask such as "__.__.____" after an edit. */
export function applyMask(typed: string, caret: number, mask: string): { text: string; caret: number } {
  if (!digitsOf(typed)) return { text: '', caret: 0 };
  const before = typed.slice(0, caret).trimStart();
  // In a full field, a typed digit overwrites the next one.
  const isOver = digitsOf(typed).length > mask.split(PLACE).length - 1;
  const after = isOver ? typed.slice(caret).replace(/^\D*\d/, '') : typed.slice(caret);
  const text = fill(before + after, mask, !after);
  return { text, caret: after ? fill(before, mask, false).length : text.length };
}
