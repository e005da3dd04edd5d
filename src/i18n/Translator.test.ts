import { afterEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { makeScreenTexts } from './screenTexts';
import { TranslateClass } from './translate';
import { resourcesOf, Translator } from './Translator';

const bodyClass = document.body.className;
afterEach(() => void (document.body.className = bodyClass));

function start(language: string) {
  const bus = new EventBus('screens');
  const service = new TranslateClass(language, bus);
  service.translate('ru', { part: 'план' });
  service.translate('en', { part: 'plan' });
  service._start();
  const texts = makeScreenTexts(service, bus);
  return { service, texts, translator: new Translator(texts) };
}

const words = resourcesOf({
  title: ['Список', 'List'],
  plan: [
    ['{{count}} план', '{{count}} плана', '{{count}} планов'],
    ['{{count}} plan', '{{count}} plans'],
  ],
  author: [
    ['автор', 'автора', 'авторов'],
    ['author', 'authors'],
  ],
  author_interval: ['(2-4){несколько авторов};(5-inf){много авторов};', '(2-4){some authors};(5-inf){many authors};'],
  lonely_interval: ['(2-4){несколько};', '(2-4){some};'],
});

test.each([
  [
    'plan',
    [1, 2, 5, 11, 21, 1.5],
    '1 план, 2 плана, 5 планов, 11 планов, 21 план, 1.5 плана',
    '1 plan, 2 plans, 5 plans, 11 plans, 21 plans, 1.5 plans',
  ],
  ['author_interval', [1, 4, 5], 'автор, несколько авторов, много авторов', 'author, some authors, many authors'],
  ['lonely_interval', [1], '(2-4){несколько};', '(2-4){some};'],
])('the form of %s follows the count %s', (key, counts, russian, english) => {
  const { service, texts, translator } = start('ru');
  translator.addResources('own', words);
  const look = () => counts.map((count) => texts.t(`own:${key}`, { count, postProcess: 'interval' })).join(', ');
  expect(look()).toBe(russian);
  service.setLang('en');
  expect(look()).toBe(english);
});

test('in a language without texts, they show in Russian', () => {
  expect(start('he').texts.t('common:common.close')).toBe('Закрыть');
});

test('a namespace keeps its first texts, and the translator gives them as they are stored', () => {
  const { translator } = start('en');
  translator.addResources('own', words);
  translator.addResources('own', resourcesOf({ title: ['Другое', 'Other'], more: ['Ещё', 'More'] }));
  expect(['title', 'more'].map((key) => translator.translate('own', key))).toEqual(['List', undefined]);
  expect(translator.translate('common', 'attachment.maxFileSize')).toBe('Maximum file size {{value}} Mb');
});
