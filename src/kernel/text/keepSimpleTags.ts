import type { EscapedHtml } from './escapeHtml';

/** Every "<" that does not begin one of the allowed tags. */
const OTHER_TAGS = /<(?!\/?(?:b|i|mark)>|br\s*\/?>)/gi;

/**
 * Makes safe markup of a text that should be escaped already but has lost its type. `<b>`, `<i>`, `<mark>` and `<br>`
 * without attributes stay tags; any other tag is shown as text.
 */
export const keepSimpleTags = (text: string): EscapedHtml => text.replace(OTHER_TAGS, '&lt;') as EscapedHtml;
