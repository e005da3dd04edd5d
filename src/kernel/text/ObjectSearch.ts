import { asTyped } from './asTyped';
import { escapeRegExp } from './escapeRegExp';

type Field = string | number | null | undefined;
type Matcher = (value: Field) => boolean;

/** Cyrillic letters whose capitals look like Latin ones, as in the concrete "B25" or the axis "C". */
const LOOK_ALIKES = { а: 'a', в: 'b', к: 'k', м: 'm', н: 'h', о: 'o', р: 'p', с: 'c', т: 't', у: 'y', х: 'x' };
/** What most people type, and what is meant. Office programs and iPhones write the latter by themselves. */
const TYPED: Readonly<Record<string, string>> = {
  ...LOOK_ALIKES,
  е: 'ёe',
  '-': '‐‑‒–—−',
  '"': '«»“”„',
  "'": '‘’',
};
const typedFor = new Map(
  Object.entries(TYPED).flatMap(([typed, meant]) => meant.split('').map((each) => [each, typed])),
);
const MEANT = new RegExp(`[${[...typedFor.keys()].join('')}]`, 'g');

/** A single blank stays as it is: lists of thousands of names are searched at each typed letter. */
const GAPS = /\s{2,}|[^\S ]/g;

/** Finds Артём as "артем", the axes 1–12 as "1-12", and a name with two blanks in a row, which pages show as one. */
export const toComparable = (text: string): string =>
  asTyped(text)
    .toLowerCase()
    .replace(GAPS, ' ')
    .replace(MEANT, (each) => typedFor.get(each)!);

/** Finds the same in a name as it is stored. */
export function toSearchExpression(text: string): RegExp {
  const toPattern = (typed: string) => {
    const character = typed === ' ' ? '\\s+' : escapeRegExp(typed);
    return TYPED[typed] ? `[${character}${TYPED[typed]}]` : character;
  };
  return new RegExp(toComparable(text).split('').map(toPattern).join(''), 'ig');
}

/** Expects comparable texts. */
const hasWords = (name: string, text: string) => text.split(' ').every((word) => ` ${name}`.includes(` ${word}`));

/** Whether each word of the text begins one of the name, in any order. */
export const isNamed = (name: string, text: string): boolean => hasWords(toComparable(name), toComparable(text.trim()));

/** Searches records by their fields, without regard to case. An empty search text finds everything. */
export const ObjectSearch = {
  createFieldDataChecker(searchText: string): Matcher {
    const wanted = toComparable(searchText.trim());
    return (value) => toComparable(String(value ?? '')).includes(wanted);
  },

  /** For people's names: also finds one whose words were typed in another order. */
  createNameChecker(searchText: string): Matcher {
    const wanted = toComparable(searchText.trim());
    return (value) => {
      const name = toComparable(String(value ?? ''));
      return name.includes(wanted) || hasWords(name, wanted);
    };
  },

  searchInObjectFieldsData(item: object, fields: readonly string[], search: Matcher | string): boolean {
    const matches = typeof search === 'string' ? ObjectSearch.createFieldDataChecker(search) : search;
    return fields.some((field) => matches((item as Record<string, Field>)[field]));
  },
};
