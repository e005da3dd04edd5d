import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { LangSubClass } from './LangSub';
import { TranslateClass } from './translate';

const bodyClass = document.body.className;
afterEach(() => void (document.body.className = bodyClass));

function start() {
  const bus = new EventBus('vocabulary');
  const service = new TranslateClass('ru', bus);
  service.translate('ru', { task: 'Замечание', plan: 'План' });
  service.translate('en', { task: 'Issue', plan: 'Plan' });
  service._start();

  const config = { id: 'plain' };
  const listeners: (() => void)[] = [];
  const vocabularies = new LangSubClass(service, bus, config, { on: (listener) => void listeners.push(listener) });
  vocabularies.regSub('trust', 'ru', { task: 'Предписание' });
  vocabularies.regSub('trust', 'en', { task: 'Precept' });
  vocabularies.regSub('works', 'ru', { plan: 'Чертёж' });
  vocabularies.install();

  return {
    service,
    vocabularies,
    words: () => `${service.getTranslate('task')}, ${service.getTranslate('plan')}`,
    use: (id: string) => {
      config.id = id;
      for (const listener of listeners) listener();
    },
  };
}

test("an organisation's words come and go with its configuration and follow the language", () => {
  const { service, words, use } = start();
  const seen = ['trust', 'works', 'plain', 'trust', 'trust'].map((id) => {
    use(id);
    return words();
  });
  expect(seen).toEqual([
    'Предписание, План',
    'Замечание, Чертёж',
    'Замечание, План',
    'Предписание, План',
    'Предписание, План',
  ]);
  service.setLang('en');
  expect(words()).toBe('Precept, Plan');
  use('works');
  expect(words()).toBe('Issue, Plan');
});

test('the first words of an organisation stay', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { vocabularies, words, use } = start();
  vocabularies.regSub('trust', 'ru', { task: 'Другое' });
  use('trust');
  expect([words(), error.mock.lastCall?.at(-1)]).toEqual([
    'Предписание, План',
    'sub for "trust" in lang="ru" is already exist',
  ]);
  error.mockRestore();
});
