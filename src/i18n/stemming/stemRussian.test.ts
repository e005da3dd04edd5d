import { expect, test } from 'vitest';
import { stemRussian } from './stemRussian';

test.each([
  ['forms of one noun', 'стена стены стене стену стеной стенами стенах', 'стен'],
  ['forms of one adjective', 'кирпичный кирпичная кирпичное кирпичные кирпичного кирпичными', 'кирпичн'],
  ['forms of one verb', 'заливать заливает заливаем заливала', 'залива'],
  ['nouns in -ость lose it when a syllable is left', 'бесконечность бесконечностью', 'бесконечн'],
  ['but not a short one', 'радость радости', 'радост'],
  ['participles lose both endings', 'работающий работающая работающими', 'работа'],
  ['a superlative', 'красивейший красивейшая', 'красив'],
  ['a double н at the end becomes one', 'построенный построенная', 'построен'],
  ['two endings of the gerund go', 'заставив', 'заста'],
  ['a reflexive ending goes before the others', 'строится', 'стро'],
  ['only the first ё becomes е', 'трёхзвёздный', 'трехзвёздн'],
  ['ё can be the first vowel', 'ёлочка', 'елочк'],
  ['capitals', 'ГОСТ', 'гост'],
  ['no vowel, no change', 'СНБ', 'снб'],
])('%s: %s', (_, words, stem) => {
  expect([...new Set(words.split(' ').map(stemRussian))]).toEqual([stem]);
});
