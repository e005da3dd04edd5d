import { expect, onTestFinished, test, vi } from 'vitest';
import { toTypedNumberText } from './toTypedNumberText';
import { translate } from './translate';

test.each([
  ['ru', '12,500', '12.500'],
  ['en', '12,500', '12500'],
  ['en', '-1,012,500.5 mm', '-1012500.5'],
  ['en', '$12,500', '12500'],
  ['en', '12,5', '12.5'],
  ['en', '0,125', '0.125'],
  ['ru', 'Минус 5 °C', '-5'],
  ['ru', '\u20115 °C', '-5'],
  ['ru', '1½', '1½'],
  ['ru', '12\t13', '12\t13'],
  ['ru', '1 234,5  2', '1234.5  2'],
])('a number is read as people write it: %s %s', (language, typed, text) => {
  const getLanguage = vi.spyOn(translate, 'getCurrLang').mockReturnValue(language);
  onTestFinished(() => getLanguage.mockRestore());
  expect(toTypedNumberText(typed)).toBe(text);
});
