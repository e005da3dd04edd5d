import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { TranslateClass } from './translate';

const RUSSIAN = { removed: { project: 'Проект %sудалён' }, part: 'план', sure: 'Удалить %s?', none: '' };
const ENGLISH = { removed: { project: 'The project %sis gone' }, part: 'plan', sure: 'Delete %s?', none: '' };

function start(browserLanguage = 'en') {
  const bus = new EventBus('translate');
  const service = new TranslateClass(browserLanguage, bus);
  service.translate('ru', RUSSIAN);
  service.translate('en', ENGLISH);
  service._start();
  const heard: string[] = [];
  bus.on(TranslateEvents.onLangSet, (language) => void heard.push(`${language} ${service.getTranslate('part')}`));
  return { service, heard };
}

const bodyClass = document.body.className;
const error = vi.spyOn(console, 'error');
const lastError = () => error.mock.lastCall?.at(-1);
beforeEach(() => void error.mockImplementation(() => {}));
afterEach(() => {
  error.mockReset();
  document.body.className = bodyClass;
});

test.each([
  ['a value', ['removed.project', '"Tower" '], 'The project "Tower" is gone'],
  ['an empty value', ['removed.project', ''], 'The project is gone'],
  ['a value that is a key', ['sure', 'part'], 'Delete plan?'],
  ['a number', ['sure', 300], 'Delete 300?'],
  ['signs that a replacement would read', ['sure', '$&'], 'Delete $&?'],
  ['more values than marks', ['sure', 'a', 'b'], 'Delete a?'],
  ['fewer values than marks', ['sure'], 'Delete %s?'],
  ['a mark inside a value takes the next', ['sure', '%s and %s', 'a', 'b'], 'Delete a and b?'],
  ['an empty text', ['none'], ''],
  ['a section has no text', ['removed'], 'removed'],
  ['an unknown key', ['removed.tower'], 'removed.tower'],
] as const)('getTranslate: %s', (_, [key, ...values], text) => {
  expect(start().service.getTranslate(key, ...values)).toBe(text);
});

test.each([
  ['ru', 'ru', 'план', 'ru'],
  ['de', 'en', 'plan', 'en'],
  ['he', 'he', 'plan', 'en'],
])('a browser set to %s begins with %s', (browserLanguage, language, text, textLanguage) => {
  document.documentElement.lang = browserLanguage;
  const { service } = start(browserLanguage);
  expect([service.getCurrLang(), service.getDefaultLang()]).toEqual([language, language]);
  expect([service.getTranslate('part'), document.documentElement.lang]).toEqual([text, textLanguage]);
});

test('a change of language changes the texts, the page and then tells the listeners', () => {
  document.body.className = 'kv-lang-de kv-lang-en other';
  const { service, heard } = start();
  service.setLang('ru');
  service.setLang('fr');
  service.setLang('ru');
  expect([heard, document.body.className]).toEqual([['ru план', 'ru план'], 'kv-lang-de other kv-lang-ru']);
});

test('substitutes lie over the words until these are defined anew or the language changes', () => {
  const { service } = start();
  const words = service.getWordsAsList();
  service.setSubstitute({ '{{part}}': 'drawing', '{{own}}': 'own' });
  expect([words['{{part}}'], service.isExist('own')]).toEqual(['drawing', true]);
  service.setDefined();
  expect([words['{{part}}'], service.isExist('own')]).toEqual(['plan', false]);
  service.setSubstitute({ '{{part}}': 'drawing' });
  service.setLang('en');
  expect(words['{{part}}']).toBe('plan');
});

test('a screen that comes late brings its words and leaves the others alone', () => {
  const { service } = start();
  service.setSubstitute({ '{{part}}': 'drawing' });
  service.addWords('en', { late: { title: 'Late' }, part: 'other' });
  expect(lastError()).toBe('"{{part}}" already defined');
  service.addWords('ru', { late: { title: 'Поздно' }, removed: { tower: 'Башня' } });
  expect(lastError()).toBe('"removed" already defined');
  expect([service.getTranslate('late.title'), service.getTranslate('part')]).toEqual(['Late', 'drawing']);
  service.setLang('ru');
  expect([service.getTranslate('late.title'), service.isExist('removed.tower')]).toEqual(['Поздно', false]);
});

test('the first words of a language stay, and substitutes need words to lie on', () => {
  const { service } = start();
  service.translate('en', { part: 'other' });
  expect([lastError(), service.getTranslate('part')]).toEqual(['"en" already defined', 'plan']);
  new TranslateClass('en', new EventBus('empty')).setSubstitute({ '{{part}}': 'drawing' });
  expect(lastError()).toBe('trying to set substitute before set words');
});
