import { expect, test, vi } from 'vitest';
import { makeMorphWord } from './MorphWord';

const inRussian = makeMorphWord(() => 'ru');
const inEnglish = makeMorphWord(() => 'en');

test.each([
  ['each word is stemmed in its own language', 'Кирпичные стены walls', 'кирпичн стен wall'],
  ['the forms of a word share a stem', 'секция секциями', 'секц секц'],
  ['runs of blanks stay', ' стены  walls ', ' стен  wall '],
  ['blanks alone stay', '  ', '  '],
  ['what begins with no letter stays', '1-й №5 "стены"', '1-й №5 "стены"'],
])('%s', (_, text, stems) => {
  expect([inRussian(text), inEnglish(text)]).toEqual([stems, stems]);
});

test('an absent text gives the empty one', () => expect(inRussian(undefined)).toBe(''));

test('a language keeps its first stemmer', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const russian = inRussian.langs('ru')!;
  expect(inRussian.langs('ru', inRussian.langs('en'))).toBe(russian);
  expect(error.mock.lastCall?.at(-1)).toBe('language already registered "ru"');
  error.mockRestore();
});
