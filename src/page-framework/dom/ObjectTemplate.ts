import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import { Templater } from './Templater';

/** Draws one template for each object of a list. Its fields are inserted as markup. */
export const ObjectTemplate = {
  parse: (name: string, list: readonly Readonly<Record<string, EscapedHtml | number>>[]): string =>
    list
      .map((item) => {
        const args = Object.entries(item).map(([field, value]) => [`{{${field}}}`, String(value)]);
        return `${Templater.translate(Templater.get(name, Object.fromEntries(args)) ?? '')}\n`;
      })
      .join(''),
};
