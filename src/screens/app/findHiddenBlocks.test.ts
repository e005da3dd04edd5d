/*
 * Checks which settings blocks disappear as single switches differ from a configuration in which a
 * phone hides nothing.
 */
import { expect, test } from 'vitest';
import { findHiddenBlocks } from './findHiddenBlocks';

const features = { geolocation: true, restore: true, importUsers: true };
const everything = { features, languages: { ru: true, en: true, he: true }, hiddenBlocks: {} };

// Each row replaces whole top-level keys: `{ languages: { ru: true } }` leaves the other two
// languages undefined, which hides them. The expected names follow the order of the keys in
// `findHiddenBlocks`, hence `en-lang` before `ru-lang`.
test.each([
  [{}, []],
  [{ hiddenBlocks: { settings: ['taskNotify', 'appVersion'] } }, ['taskNotify-container', 'app-version']],
  [{ features: { ...features, restore: false } }, ['restore-mode']],
  [{ features: { importUsers: true } }, ['geolocation', 'restore-mode', 'additional-settings-container']],
  [{ languages: { ru: true } }, ['en-lang', 'he-lang']],
  [{ languages: { ru: false } }, ['en-lang', 'ru-lang', 'he-lang', 'ui-lang-container']],
])('with %j a phone does without %j', (switches, hidden) => {
  expect(findHiddenBlocks({ ...everything, ...switches }, true)).toEqual(hidden);
});
