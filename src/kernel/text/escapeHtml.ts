declare const escaped: unique symbol;

/** Markup. Made only by escaping a text, so that a plain text can never be taken for it. */
export type EscapedHtml = string & { readonly [escaped]: true };

const REFERENCES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Turns a text into markup that shows it. */
export function escapeHtml(text: string): EscapedHtml {
  return text.replace(/[&<>"']/g, (character) => REFERENCES[character]!) as EscapedHtml;
}
