import { expect, test } from 'vitest';
import { buildWords, markerOf } from '~/kernel/text/buildWords';
import { common } from './namespaces/common';
import { vocabularies } from './registerVocabularies';
import { registerWords } from './registerWords';
import { TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { ScreenWords, Words } from './Words';

const files = import.meta.glob<Record<string, Words>>('./words/**/*.ts', { eager: true });
const namespaces = import.meta.glob<Record<string, ScreenWords>>('./namespaces/*.ts', { eager: true });
const sources = import.meta.glob<string>(['/src/**/*.{ts,tsx,html}', '!/src/**/*.test.*', '!/src/i18n/**'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

const sections: Words = Object.assign({}, ...Object.values(files).flatMap((file) => Object.values(file)));
const russian = buildWords(treeOf(sections, 'ru'));
const english = buildWords(treeOf(sections, 'en'));

const commonWords = buildWords(treeOf(common, 'ru'));

const KEY = String.raw`([A-Za-z][\w-]*(?:\.[\w-]+)+)`;
const CALLS =
  /(?:(?<![.\w])(?:translate|translateText|notify|confirmAction)|\b(?:getTranslate|(?:Notify|ConfirmPlugin)\.\w+))\((?=([^()]*))/g;

const find = (text: string, pattern: string) => [...text.matchAll(new RegExp(pattern, 'g'))].map(([, key]) => key!);

/**
 * Reads only what can be nothing but a key: texts of the form "a.b" that stand as they are in a call of a function which
 * takes keys, and "{{a.b}}" marks of templates. A key that is put together or comes from a table is not seen.
 */
function keysIn(file: string, source: string): string[] {
  if (file.endsWith('.html')) return find(source, `{{${KEY}}}`);
  return [...source.matchAll(CALLS)].flatMap(([, values]) => find(values!, `['"]${KEY}['"]`));
}

test('every key in the code has its text', () => {
  const missing = Object.entries(sources).map(([file, source]) => [
    file,
    ...keysIn(file, source).filter((key) => !(markerOf(key) in russian)),
    ...find(source, `['"]common:${KEY}['"]`).filter(
      (key) => !(markerOf(key) in commonWords || markerOf(`${key}_one`) in commonWords),
    ),
  ]);
  expect(missing.filter(([, ...keys]) => keys.length)).toEqual([]);
});

test('the app starts with its texts in both languages', () => {
  const texts = ['ru', 'en'].map((language) => {
    const service = new TranslateClass(language);
    registerWords(service);
    service._start();
    return service.getTranslate('loading.title');
  });
  expect(texts).toEqual(['Загрузка...', 'Loading...']);
});

test('each section stands in one file', () => {
  const names = Object.values(files).flatMap((file) => Object.values(file).flatMap((words) => Object.keys(words)));
  expect(names.filter((name, index) => names.indexOf(name) !== index)).toEqual([]);
});

test('the languages are not mixed up, and both take the same values', () => {
  /** Only Russian names the state here. */
  const uneven = ['{{empty.remarks.title}}'];
  const marksOf = (text: string) => (text.match(/%s|\{\{\w+\}\}/g) ?? []).sort().join();
  const screens = Object.values(namespaces).flatMap((file) => Object.values(file));
  const faults = [sections, ...Object.values(vocabularies), ...screens].flatMap((words) => {
    const inRussian = buildWords(treeOf(words, 'ru'));
    return Object.entries(buildWords(treeOf(words, 'en'))).filter(
      ([marker, text]) =>
        /[а-яё]/i.test(text) ||
        (marker in inRussian && !uneven.includes(marker) && marksOf(text) !== marksOf(inRussian[marker]!)),
    );
  });
  expect(faults).toEqual([]);
});

test('organisations rename only what exists, as far as its section is written', () => {
  const names = Object.values(vocabularies).flatMap((words) => Object.keys(buildWords(treeOf(words, 'en'))));
  const written = names.filter((marker) => Object.keys(sections).some((name) => marker.startsWith(`{{${name}.`)));
  expect(written.filter((marker) => !(marker in english))).toEqual([]);
});
