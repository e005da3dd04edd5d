import { afterEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppCore } from '~/kernel/start/AppCore';
import { StartHooks } from '~/kernel/start/StartHooks';
import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { LanguageSwitcherClass } from './LanguageSwitcher';
import { TranslateClass } from './translate';

const store = createBrowserStorage('language-test', localStorage);
store.setPrefix('language-test-');
const bodyClass = document.body.className;

afterEach(() => {
  store.remove('app-lang');
  document.body.className = bodyClass;
});

function start(stored?: string, ofUser: string | null = null) {
  if (stored) store('app-lang', stored);
  const bus = new EventBus('language');
  const service = new TranslateClass('en', bus);
  service.translate('ru', { part: 'план' });
  service.translate('en', { part: 'plan' });
  service._start();
  const core = new AppCore(bus, false);
  const switcher = new LanguageSwitcherClass(service, store, bus);
  switcher.install(() => ofUser, new StartHooks(core, bus));
  core.onDocumentReady();
  /** The stored language and the current one. */
  const state = () => [store('app-lang'), service.getCurrLang()];
  return { bus, service, switcher, state };
}

test('the chosen language lasts until the logout', () => {
  const { bus, switcher, state } = start('ru');
  expect(state()).toEqual(['ru', 'ru']);
  bus.trig(CalverinEvents.onLogout);
  expect(state()).toEqual([null, 'en']);
  switcher.setLang('ru');
  expect(state()).toEqual(['ru', 'ru']);
});

test('the language that a login has set is kept', () => {
  const { bus, service, state } = start();
  service.setLang('ru');
  bus.trig(CalverinEvents.onLogin, {});
  expect(state()).toEqual(['ru', 'ru']);
});

test.each([
  ['the language of the user counts when none is stored', undefined, 'ru'],
  ['the stored one counts first', 'ru', 'en'],
])('%s', (_, stored, ofUser) => {
  const { bus, state } = start(stored, ofUser);
  bus.trig(CalverinEvents.onLogin, { appStarted: true });
  expect(state()).toEqual(['ru', 'ru']);
});

test('a language without words is stored, and what is on the screen stays', () => {
  const { switcher, state } = start();
  switcher.setLang('he');
  expect(state()).toEqual(['he', 'en']);
});
