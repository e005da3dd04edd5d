import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';

/** A text that was emptied on the server comes as null, and has to replace the former one. */
export function escapeField(value: unknown): EscapedHtml | undefined {
  return value === undefined ? undefined : escapeHtml(typeof value === 'string' ? value : '');
}
