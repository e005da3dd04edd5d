import { expect, test } from 'vitest';
import { processMyConfig } from './processMyConfig';

const browser = { isNative: false, userAgent: 'Chrome/42.0.2311.129' };
const phone = { ...browser, isNative: true };

test('fills in what is missing or unusable and leaves the rest alone', () => {
  const config = processMyConfig({ languages: { he: true }, features: 'all' as never, subnet: null as never }, browser);
  expect(config).toMatchObject({
    languages: { he: true },
    features: { categoryForce: false },
    subnet: {},
    hiddenPages: [],
  });
  expect(config.languages.ru).toBeUndefined();
});

test('the defaults of two configurations are separate', () => {
  processMyConfig({}, browser).hiddenPages.push('help');
  expect(processMyConfig({}, browser).hiddenPages).toEqual([]);
});

test('one web view of phones works online only', () => {
  const offline = (environment: typeof phone) =>
    processMyConfig({ features: { offline: true } }, environment).features.offline;
  expect([offline(phone), offline(browser), offline({ ...phone, userAgent: 'Chrome/43' })]).toEqual([
    false,
    true,
    true,
  ]);
});
