/*
 * Checks that toScale reads the typed "3,250" as 3250 on a computer and as 3.25 on a phone, with
 * the language held at English in both cases.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Helper } from '~/kernel/Helper';
import { translate } from '~/i18n/translate';
import { toScale } from './toScale';

afterEach(() => vi.restoreAllMocks());

test.each([
  ['a computer divides thousands', false, 3250],
  ['a phone, whose keyboard may have no point, is a decimal mark', true, 3.25],
])('in English, the comma of %s', (_, isMobile, scale) => {
  vi.spyOn(translate, 'getCurrLang').mockReturnValue('en');
  vi.spyOn(Helper, 'isMobile', 'get').mockReturnValue(isMobile);
  expect(toScale('3,250')).toBe(scale);
});
