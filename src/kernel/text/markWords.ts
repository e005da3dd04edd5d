import { type EscapedHtml, escapeHtml } from './escapeHtml';
import { escapeRegExp } from './escapeRegExp';

/** No word holds it, so that none is found in or across a place that is taken. */
const TAKEN = '\n';

/** Escapes a text and makes the first place of each word bold, whatever its case. Two words never share a place. */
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
