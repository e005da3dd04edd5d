import type { EscapedHtml } from './escapeHtml';

/** Replaces an element's content with markup. The linter forbids `innerHTML` and jQuery's `html` everywhere else. */
export function setMarkup(element: Element, markup: EscapedHtml): void {
  // oxlint-disable-next-line no-restricted-properties
  element.innerHTML = markup;
}
