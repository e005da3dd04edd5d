import { expect, test } from 'vitest';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { matchesPattern } from './matchesPattern';

test.each<[pattern: string, text: string, expected: boolean]>([
  [String.raw`^\d{3}$`, '123', true],
  [String.raw`^\d{3}$`, '12a', false],
  [String.raw`^\p{Lu}`, 'Этаж', true],
  // Valid only without the flag "u".
  [String.raw`^\-\d$`, '5', false],
  ['(', 'a', true],
  ['^(a+)+$', `${'a'.repeat(60)}!`, true],
])('%s with %s: %s', async (pattern, text, expected) => {
  await hookEvaluator.start();
  expect(matchesPattern(text, pattern)).toBe(expected);
});
