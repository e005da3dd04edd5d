export const HOSTILE_SPACE = /^hostile-/;

/** What takes the place of some texts. */
const VALUES = ['1.10', 'null', 'true', '0'];

/** Ends the other texts. The brackets stand nowhere else, so a page can be searched for changed texts. */
export const ADDITIONS = [
  '<img src=x onerror=hostile=1><b>a<b> &amp; &lt;',
  '"a" \'b\' `c` «d» \\ \\n %41 %s',
  '{{name}} ${name} $t(name) $& $1',
  'שלום (1) \u202Eabc\u202C \u200F!',
  'Щ'.repeat(2000),
].map((text) => `⟦${text}⟧`);

/** A text for people: neither a code, a path, an id, a color nor a function. */
const TEXT = /^(?![a-z/#${(]|[\da-f]{24}).*\p{Ll}/su;
const CODES = new Set(['icon', 'class']);
const EXTENSION = /(?:\.[a-z]{2,4})?$/;

/** Equal texts stay equal, for some refer to each other. */
export function toHostile(text: string): string {
  const sum = Array.from(text, (character) => character.codePointAt(0)!).reduce((total, code) => total + code, 0);
  const value = VALUES[sum % 12];
  if (value) return value + EXTENSION.exec(text)![0];
  return text.replace(EXTENSION, (extension) => ` ${ADDITIONS[sum % ADDITIONS.length]}${extension}`);
}

/** Fills the texts of the sample with markup, placeholders and whatever else a name may hold. */
export const makeHostile = <Data>(data: Data): Data =>
  JSON.parse(JSON.stringify(data), (key, value) =>
    typeof value === 'string' && TEXT.test(value) && !CODES.has(key) ? toHostile(value) : value,
  );
