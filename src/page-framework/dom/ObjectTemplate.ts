import { Templater } from './Templater';

/** Draws one template for each object of a list. Its fields are put in as they are: they must be markup. */
export const ObjectTemplate = {
  parse: (name: string, list: readonly object[]): string =>
    list
      .map((item) => {
        const args = Object.entries(item).map(([field, value]) => [`{{${field}}}`, String(value)]);
        return `${Templater.translate(Templater.get(name, Object.fromEntries(args)) ?? '')}\n`;
      })
      .join(''),
};
