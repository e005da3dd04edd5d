import type { EscapedHtml } from './escapeHtml';

/** Matches the `<b>` marks of an earlier call, character references, and words. */
const PIECES = /<b>.*?<\/b>|&#?\w+;|[\wа-яё-]+/gis;

/** Marks every word that contains a search word. To mark several search words, call it once for each. */
export function ColoredText(text: EscapedHtml, searchWord: string): EscapedHtml {
  const wanted = searchWord.toLowerCase();
  if (!wanted) return text;
  return text.replace(PIECES, (piece) => {
    const isWord = piece[0] !== '<' && piece[0] !== '&';
    return isWord && piece.toLowerCase().includes(wanted) ? `<b>${piece}</b>` : piece;
  }) as EscapedHtml;
}
