type Endings = Readonly<Record<string, string>>;

const SUFFIXES: Endings = {
  ational: 'ate',
  tional: 'tion',
  enci: 'ence',
  anci: 'ance',
  izer: 'ize',
  bli: 'ble',
  alli: 'al',
  entli: 'ent',
  eli: 'e',
  ousli: 'ous',
  ization: 'ize',
  ation: 'ate',
  ator: 'ate',
  alism: 'al',
  iveness: 'ive',
  fulness: 'ful',
  ousness: 'ous',
  aliti: 'al',
  iviti: 'ive',
  biliti: 'ble',
  logi: 'log',
};
const LATER_SUFFIXES: Endings = {
  icate: 'ic',
  ative: '',
  alize: 'al',
  iciti: 'ic',
  ical: 'ic',
  ful: '',
  ness: '',
};
const LAST_SUFFIXES = /(al|ance|ence|er|ic|able|ible|ant|ement|ment|ent|(?<=[st])ion|ou|ism|ate|iti|ous|ive|ize)$/;

/** The word as vowels and consonants: "v" and "c". A "y" is a vowel only behind a consonant, a capital never is. */
function shapeOf(word: string): string {
  let shape = '';
  for (const letter of word) shape += /[aeiou]/.test(letter) || (letter === 'y' && shape.endsWith('c')) ? 'v' : 'c';
  return shape;
}

/** How many times a vowel is followed by a consonant: roughly the syllables that a stem can lose. */
const measure = (stem: string) => shapeOf(stem).split('vc').length - 1;
const hasVowel = (stem: string) => shapeOf(stem).includes('v');
const endsShort = (stem: string) => shapeOf(stem).endsWith('cvc') && !/[wxy]$/.test(stem);
const endsDouble = (stem: string) => /(.)\1$/.test(stem) && shapeOf(stem).endsWith('c');

function withoutPlural(word: string): string {
  if (/.(ss|i)es$/.test(word)) return word.slice(0, -2);
  return /[^s]s$/.test(word) ? word.slice(0, -1) : word;
}

function withoutPast(word: string): string {
  if (word.endsWith('eed')) return measure(word.slice(0, -3)) > 0 ? word.slice(0, -1) : word;
  const stem = word.replace(/(ed|ing)$/, '');
  if (stem === word || !hasVowel(stem)) return word;
  if (/(at|bl|iz)$/.test(stem)) return `${stem}e`;
  if (endsDouble(stem)) return /[lsz]$/.test(stem) ? stem : stem.slice(0, -1);
  return measure(stem) === 1 && endsShort(stem) ? `${stem}e` : stem;
}

const withI = (word: string) => (word.endsWith('y') && hasVowel(word.slice(0, -1)) ? `${word.slice(0, -1)}i` : word);

/** Only the longest ending counts, whether or not the stem before it is long enough. */
function shorten(word: string, endings: Endings): string {
  const ending = Object.keys(endings)
    .filter((candidate) => word.endsWith(candidate))
    .reduce((longest, candidate) => (candidate.length > longest.length ? candidate : longest), '');
  const stem = word.slice(0, word.length - ending.length);
  return ending && measure(stem) > 0 ? stem + endings[ending] : word;
}

function withoutLastSuffix(word: string): string {
  const stem = word.replace(LAST_SUFFIXES, '');
  return measure(stem) > 1 ? stem : word;
}

function withoutE(word: string): string {
  if (!word.endsWith('e')) return word;
  const stem = word.slice(0, -1);
  return measure(stem) > 1 || (measure(stem) === 1 && !endsShort(stem)) ? stem : word;
}

const withoutDoubleL = (word: string) => (word.endsWith('ll') && measure(word) > 1 ? word.slice(0, -1) : word);

/** Porter's algorithm. Words are taken as they are written: capitals never match an ending. */
export function stemEnglish(word: string): string {
  if (word.length < 3) return word;
  const stem = shorten(shorten(withI(withoutPast(withoutPlural(word))), SUFFIXES), LATER_SUFFIXES);
  return withoutDoubleL(withoutE(withoutLastSuffix(stem)));
}
