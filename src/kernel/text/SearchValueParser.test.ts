import { expect, test } from 'vitest';
import { SearchValueParser } from './SearchValueParser';

const KEYS = { name: 'title', code: 'number' };

test.each<[string, Record<string, string>, Record<string, string>]>([
  ['Tower B name: Block 5, code: A-12.', KEYS, { textKey: 'tower b', name: 'block 5', code: 'a-12' }],
  ['code: 7; Name:Hall', KEYS, { code: '7', name: 'hall' }],
  ['Hall code:', { ...KEYS, defaultKey: 'name' }, { name: 'hall', code: '' }],
  [' Name of a hall.', KEYS, { textKey: ' name of a hall.' }],
])('reads "%s"', (text, keys, parsedValue) => {
  expect(SearchValueParser(text, keys)).toEqual({ originalValue: text, parsedValue });
});
