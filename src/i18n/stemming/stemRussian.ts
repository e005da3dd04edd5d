const endings = (list: string) => new RegExp(`(${list.replaceAll(' ', '|')})$`);
const endingsAfterA = (list: string) => new RegExp(`(?<=[ая])(${list.replaceAll(' ', '|')})$`);

const FIRST_VOWEL = /^.*?[аеиоуыэюя]/;

const GERUND = [endings('ив ивши ившись ыв ывши ывшись'), endingsAfterA('в вши вшись')];
const PARTICIPLE = [endings('ивш ывш ующ'), endingsAfterA('ем нн вш ющ щ')];
const VERB = [
  endings('ила ыла ена ейте уйте ите или ыли ей уй ил ыл им ым ен ило ыло ено ят ует уют ит ыт ены ить ыть ишь ую ю'),
  endingsAfterA('ла на ете йте ли й л ем н ло но ет ют ны ть ешь нно'),
];
const REFLEXIVE = /с[яь]$/;
const ADJECTIVE = endings('ее ие ые ое ими ыми ей ий ый ой ем им ым ом его ого ему ому их ых ую юю ая яя ою ею');
const NOUN = endings(
  'а ев ов ие ье е иями ями ами еи ии и ией ей ой ий й иям ям ием ем ам ом о у ах иях ях ы ь ию ью ю ия ья я',
);
const ABSTRACT_NOUN = /(?<=[^аеиоуыэюя][аеиоуыэюя].*)ость?$/;
const SUPERLATIVE = /ейше?$/;

/** A pattern that ends in "$" matches the longest ending, because the search starts from the left. */
const without = (text: string, patterns: readonly RegExp[]) =>
  patterns.reduce((rest, pattern) => rest.replace(pattern, ''), text);

function withoutInflection(text: string): string {
  const afterGerund = without(text, GERUND);
  if (afterGerund !== text) return afterGerund;

  const plain = text.replace(REFLEXIVE, '');
  const afterAdjective = plain.replace(ADJECTIVE, '');
  if (afterAdjective !== plain) return without(afterAdjective, PARTICIPLE);

  const afterVerb = without(plain, VERB);
  return afterVerb === plain ? plain.replace(NOUN, '') : afterVerb;
}

/** The Snowball steps for Russian, made to cut deeper: one word can lose two endings of a class. */
export function stemRussian(word: string): string {
  const text = word.toLowerCase().replace('ё', 'е');
  const start = FIRST_VOWEL.exec(text)?.[0];
  if (!start) return text;

  const rest = withoutInflection(text.slice(start.length)).replace(/и$/, '').replace(ABSTRACT_NOUN, '');
  return start + (rest.endsWith('ь') ? rest.slice(0, -1) : rest.replace(SUPERLATIVE, '').replace(/нн$/, 'н'));
}
