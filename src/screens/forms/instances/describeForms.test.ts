import { expect, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { describeForms } from './describeForms';

test('two people who check one place on the same day find their own forms', () => {
  speakInTests('en');
  const begin = (title: string, day: number, hour: number) => ({
    title,
    createdDate: new Date(2026, 11, day, hour, 5).getTime(),
  });
  const forms = [begin('Floor 5', 31, 20), begin('Floor 5', 31, 8), begin('Roof', 31, 8), begin('Floor 5', 30, 8)];
  expect(forms.map(describeForms(forms))).toEqual([
    '31 December 2026, 20:05',
    '31 December 2026, 8:05',
    '31 December 2026',
    '30 December 2026',
  ]);
});
