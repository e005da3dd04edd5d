import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { PlainItem } from '../core/entity/PlainItem';

const toTexts = (value: unknown): string[] =>
  value instanceof Object ? Object.values(value).flatMap(toTexts) : [value].filter((text) => typeof text === 'string');

/**
 * Adds to a notice the texts that the user has typed in an issue, an inspection or a form. They may stand nowhere else.
 * Those in `known` are left out.
 */
export function withTexts(notice: string, entered: Partial<PlainItem>, known: unknown): string {
  const { title, description, proposal, location, data } = entered;
  // The form may be gone, too. An answer of several words is a text: ids, dates and most choices are a single one.
  const answers = toTexts(data).filter((text) => /\S\s+\S/.test(text));
  const others = new Set(toTexts(known));
  const typed = [...toTexts([title, description, proposal, location]), ...answers];
  return [notice, ...typed.filter((text) => text && !others.has(text)).map(escapeHtml)].join('<br>');
}
