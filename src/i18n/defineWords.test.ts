import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { defineNamespace } from './defineNamespace';
import { defineWords } from './defineWords';
import { LangSubClass } from './LangSub';
import { makeScreenTexts } from './screenTexts';
import { TranslateClass } from './translate';

const bodyClass = document.body.className;
afterEach(() => void (document.body.className = bodyClass));

/** An app that has started in Russian for an organisation with a vocabulary. */
function start() {
  const bus = new EventBus('own-words');
  const service = new TranslateClass('ru', bus);
  service.translate('ru', { empty: { plans: 'Нет планов' } });
  service.translate('en', { empty: { plans: 'No plans' } });
  service._start();
  const vocabularies = new LangSubClass(service, bus, { id: 'trust' }, { on: () => {} });
  vocabularies.regSub('trust', 'ru', { empty: { tasks: 'Нет предписаний' } });
  vocabularies.install();
  service.setLang('ru');
  return { service, bus };
}

test("a screen's words join a section that exists, yield to the vocabulary and follow the language", () => {
  const { service } = start();
  const words = defineWords(
    { empty: { tasks: ['Нет замечаний', 'No issues'], found: ['Найдено: %s', 'Found: %s'] } },
    service,
  );
  const read = () => [words.text('empty.tasks'), words.text('empty.found', 3), service.getTranslate('empty.plans')];
  expect(read()).toEqual(['Нет предписаний', 'Найдено: 3', 'Нет планов']);
  service.setLang('en');
  expect(read()).toEqual(['No issues', 'Found: 3', 'No plans']);
});

test('a key that is handed on has its text', () => {
  const { service } = start();
  const words = defineWords({ saved: ['Сохранено', 'Saved'] }, service);
  expect(service.getTranslate(words.key('saved'))).toBe('Сохранено');
});

test('a namespace has its plural forms in both languages, and redraws nobody when it is first used', () => {
  const { service, bus } = start();
  const texts = makeScreenTexts(service, bus);
  const onAdded = vi.fn();
  texts.store.on('added', onAdded);
  const plans = [
    ['{{count}} план', '{{count}} плана', '{{count}} планов'],
    ['{{count}} plan', '{{count}} plans'],
  ] as const;
  const words = defineNamespace('own', { list: { plans } }, () => texts);
  expect(words.text('list.plans', { count: 5 })).toBe('5 планов');
  service.setLang('en');
  expect(words.text('list.plans', { count: 5 })).toBe('5 plans');
  expect(onAdded).not.toHaveBeenCalled();
});
