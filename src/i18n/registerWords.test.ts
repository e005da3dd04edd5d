import { expect, test } from 'vitest';
import { buildWords, markerOf } from '~/kernel/text/buildWords';
import type { OwnNamespace } from './defineNamespace';
import type { OwnWords } from './defineWords';
import { common } from './namespaces/common';
import { vocabularies } from './registerVocabularies';
import { registerWords } from './registerWords';
import { TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { ScreenWords, Words } from './Words';

const files = import.meta.glob<Record<string, Words>>('./words/**/*.ts', { eager: true });
const namespaces = import.meta.glob<Record<string, ScreenWords>>('./namespaces/*.ts', { eager: true });
const ownFiles = import.meta.glob<OwnWords<string> | OwnNamespace<string>>('/src/**/words.ts', {
  import: 'words',
  eager: true,
});
const sources = import.meta.glob<string>(['/src/**/*.{ts,tsx,html}', '!/src/**/*.test.*', '!/src/i18n/**'], {
  query: '?raw',
  import: 'default',
  eager: true,
});

const sections: Words = Object.assign({}, ...Object.values(files).flatMap((file) => Object.values(file)));
const russian = buildWords(treeOf(sections, 'ru'));

const ownWords = Object.values(ownFiles).flatMap((words) => ('key' in words ? [words.tree] : []));
const ownNamespaces = Object.values(ownFiles).flatMap((words) => ('key' in words ? [] : [words.tree]));
/** All words that `translate` can hold once everything is loaded. */
const allWords = [sections, ...ownWords];
const markersOf = (words: Words) => Object.keys(buildWords(treeOf(words, 'en')));

const commonWords = buildWords(treeOf(common, 'ru'));

const KEY = String.raw`([A-Za-z][\w-]*(?:\.[\w-]+)+)`;
const CALLS =
  /(?:(?<![.\w])(?:translate|translateText|notify|confirmAction)|\b(?:getTranslate|(?:Notify|ConfirmPlugin)\.\w+))\((?=([^()]*))/g;

const find = (text: string, pattern: string) => [...text.matchAll(new RegExp(pattern, 'g'))].map(([, key]) => key!);

/**
 * Finds only what must be a key: literals of the form "a.b" in a call of a function that takes keys or as a
 * `loadTitle`, and "{{a.b}}" in templates.
 */
function keysIn(file: string, source: string): string[] {
  if (file.endsWith('.html')) return find(source, `{{${KEY}}}`);
  const passed = [...source.matchAll(CALLS)].flatMap(([, values]) => find(values!, `['"]${KEY}['"]`));
  return [...passed, ...find(source, `loadTitle: ['"]${KEY}['"]`)];
}

/** A screen's own words don't count: they may not be loaded yet unless they are read through its `words`. */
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

test("a key of a screen's own words stands nowhere else", () => {
  const markers = allWords.flatMap(markersOf);
  expect(markers.filter((marker, index) => markers.indexOf(marker) !== index)).toEqual([]);
});

test('the languages are not mixed up, and both take the same values', () => {
  const marksOf = (text: string) => (text.match(/%s|\{\{\w+\}\}/g) ?? []).sort().join();
  const screens = Object.values(namespaces).flatMap((file) => Object.values(file));
  const faults = [...allWords, ...Object.values(vocabularies), ...screens, ...ownNamespaces].flatMap((words) => {
    const inRussian = buildWords(treeOf(words, 'ru'));
    return Object.entries(buildWords(treeOf(words, 'en'))).filter(
      ([marker, text]) =>
        /[а-яё]/i.test(text) || (marker in inRussian && marksOf(text) !== marksOf(inRussian[marker]!)),
    );
  });
  expect(faults).toEqual([]);
});

test('organisations rename only what exists, as far as its section is written', () => {
  const sectionNames = allWords.flatMap((words) => Object.keys(words));
  const known = new Set(allWords.flatMap(markersOf));
  const renamed = Object.values(vocabularies).flatMap(markersOf);
  const written = renamed.filter((marker) => sectionNames.some((name) => marker.startsWith(`{{${name}.`)));
  expect(written.filter((marker) => !known.has(marker))).toEqual([]);
});
