import { type EscapedHtml, escapeHtml } from './escapeHtml';
import { escapeRegExp } from './escapeRegExp';

/** Overwrites a match. No search word contains it, so later words cannot match in or across that range. */
const TAKEN = '\n';

/** Escapes a text and makes the first occurrence of each word bold, ignoring case. Matches never overlap. */
export function markWords(text: string, words: readonly string[]): EscapedHtml {
  let free = text;
  const places: [start: number, end: number][] = [];
  for (const word of words.filter(Boolean)) {
    free = free.replace(new RegExp(escapeRegExp(word), 'i'), (found, start: number) => {
      places.push([start, start + found.length]);
      return TAKEN.repeat(found.length);
    });
  }
  const cuts = [0, ...places.flat().toSorted((a, b) => a - b)];
  const pieces = cuts.map((cut, index) => escapeHtml(text.slice(cut, cuts[index + 1])));
  return pieces.map((piece, index) => (index % 2 ? `<b>${piece}</b>` : piece)).join('') as EscapedHtml;
}
