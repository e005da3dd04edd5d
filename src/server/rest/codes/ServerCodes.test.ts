import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { ServerCodesEvents } from '~/vocabulary/events/ServerCodesEvents';
import { type CodeInfo, makeServerCodes } from './ServerCodes';

const words = (language: string) => ({ getCurrLang: () => language, getTranslate: () => 'Attempts left: ' });

test.each([
  ['en', 106, 'x', 'Wrong access token'],
  ['ru', 106, 'x', 'Неверный токен доступа'],
  ['he', 106, 'x', 'אסימון גישה שגוי'],
  ['he', 240, 'x', 'x'],
  ['de', 106, 'x', 'x'],
  ['en', 138, 'x', 'x'],
  ['en', 101, '3', 'Wrong user credentials. Attempts left: 3'],
  ['en', 101, '', 'Wrong user credentials. '],
  ['en', '101', '3', 'Wrong user credentials. '],
])('in "%s" code %s with "%s" reads "%s"', (language, code, fallback, text) => {
  expect(makeServerCodes(words(language)).process(code, fallback)).toBe(text);
});

test('a blocked user is told how to reach the support of the configuration in force', () => {
  const { techSupport } = AppConfig;
  AppConfig.techSupport = { phone: '8 800 1', email: 'help@', enTitle: 'site', ruTitle: 'sait' };
  const [english, russian] = ['en', 'ru'].map((language) => makeServerCodes(words(language)).process(169, ''));
  AppConfig.techSupport = techSupport;

  expect(english).toMatch(
    'contact us <a href="tel:8 800 1">8 800 1</a> (free of charge) or email us - ' +
      '<a href="mailto:help@site.com" target="_system">help@site.com</a>',
  );
  expect(russian).toContain('>help@sait.ru</a>');
});

test('a failed answer is announced to the listeners, then to the latest session check', () => {
  const bus = new EventBus('server-codes-test');
  const codes = makeServerCodes(words('en'), bus);
  const calls: unknown[] = [];
  const info: CodeInfo = { code: 106, url: '/a', response: null };
  codes.onCode(info);
  codes.onSessionCheck(() => calls.push('replaced'));
  codes.onSessionCheck((given) => calls.push(['check', given]));
  bus.on(ServerCodesEvents.onCode, (given) => void calls.push(['event', given]));
  codes.onCode(info);
  expect(calls).toEqual([
    ['event', info],
    ['check', info],
  ]);
});

test('the first messages of a language stay', () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  const codes = makeServerCodes(words('de'));
  codes('de', { 105: 'Serverfehler' });
  codes('de', { 105: 'anders' });
  expect(codes.process(105, '')).toBe('Serverfehler');
  expect(report).toHaveBeenCalledOnce();
  report.mockRestore();
});
