import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Deprecated } from './Deprecated';
import { formatElapsed } from './formatElapsed';
import { LoggerClass } from './LoggerClass';
import { LoggerLevel } from './LoggerLevel';

const outputs = ['log', 'warn', 'error', 'info'] as const;
const printed: unknown[][] = [];
const level = LoggerLevel.logLevel;

beforeEach(() => {
  for (const output of outputs)
    vi.spyOn(console, output).mockImplementation((...values) => void printed.push([output, ...values]));
});
afterEach(() => {
  vi.restoreAllMocks();
  printed.length = 0;
  LoggerLevel.logLevel = level;
});

test.each([
  [5, ['log', 'warn', 'error', 'info']],
  [4, ['warn', 'error', 'info']],
  [0, ['error', 'info']],
])('level %i prints %j', (logLevel, expected) => {
  LoggerLevel.logLevel = logLevel;
  const logger = new LoggerClass('route');
  for (const output of outputs) logger[output]('x');
  expect(printed.map(([output]) => output)).toEqual(expected);
});

test.each<[string, unknown[], unknown[]]>([
  ['marks take the next values', ['%s of %s', 1, 2, 3], ['1 of 2', 3]],
  ['an inserted text is filled in turn', ['%s', 'a%s', 'b'], ['ab']],
  ['a mark without a value stays', ['%s and %s', 1], ['1 and %s']],
  ['other values pass unchanged', [{ a: 1 }, 'text'], [{ a: 1 }, 'text']],
])('%s', (_, values, expected) => {
  new LoggerClass('route').info(...values);
  expect(printed[0]!.slice(2)).toEqual(expected);
  expect(printed[0]![1]).toMatch(/^#route \[\d+ ms]: $/);
});

test('a deprecated name is reported once', () => {
  LoggerLevel.logLevel = 5;
  Deprecated('oldName', 'use newName');
  Deprecated('oldName');
  expect(printed.map(([output, , text]) => [output, text])).toEqual([['warn', '"oldName" is deprecated; use newName']]);
});

test.each([
  [0, '0 ms'],
  [999, '999 ms'],
  [1234, '1.23s'],
  [2000, '2s'],
  [59_999, '59.99s'],
  [90_000, '1.5m'],
  [7_200_000, '2h'],
])('%i ms is shown as %s', (elapsed, shown) => {
  expect(formatElapsed(elapsed)).toBe(shown);
});
