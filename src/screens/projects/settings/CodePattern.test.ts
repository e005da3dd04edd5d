import { beforeAll, expect, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { CodePattern } from './CodePattern';

beforeAll(() => speakInTests('ru'));

test('every token is shown in the language of the user, and stored in none', () => {
  expect(CodePattern.toShown('[CODE]/$&-[CODE]')).toBe('{Номер}/$&-{Номер}');
  expect(CodePattern.toStored('{Номер}/$&-{Номер}')).toBe('[CODE]/$&-[CODE]');
});

test.each([
  ['T-{Номер}', true, undefined],
  ['', false, undefined],
  ['', true, 'project.settings.codeRootError'],
  ['T-', true, 'project.settings.codeRootError'],
  ['T-{Number}', false, 'project.settings.codeError'],
])('"%s" of a root project (%s): %s', (shown, isRoot, fault) => {
  expect(CodePattern.findFault(shown, isRoot)).toBe(fault);
});

test('the caret steps over a token as over one letter', () => {
  const stops = (isBackwards: boolean) =>
    [0, 1, 2, 7, 8, 9, 10].map((caret) => CodePattern.stepOverToken('T{Номер}-{Номер}', caret, isBackwards));
  expect(stops(false)).toEqual([0, 1, 8, 8, 8, 9, 16]);
  expect(stops(true)).toEqual([0, 1, 1, 1, 8, 9, 9]);
});
