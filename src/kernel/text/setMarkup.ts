import type { EscapedHtml } from './escapeHtml';

const MARKUP = /[<&]/;

/** Replaces an element's content with markup. The linter forbids `innerHTML` and jQuery's `html` everywhere else. */
export function setMarkup(element: Element, markup: EscapedHtml): void {
  // oxlint-disable-next-line no-restricted-properties
  if (MARKUP.test(markup)) element.innerHTML = markup;
  // Most names hold no markup, and a list of a thousand appears noticeably sooner without the parser.
  else element.textContent = markup;
}
