import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { LanguageSwitcher } from '~/i18n/LanguageSwitcher';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OpenSession } from '~/server/session/OpenSession';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { User } from '~/entities/user/User';
import { Calverin } from '~/page-framework/app/Calverin';
import { CheckAuth } from '~/page-framework/pages/CheckAuth';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { AddressQuery } from './AddressQuery';
import { LoginViewModel } from './LoginViewModel';
import { completeCurrentUser, refreshCurrentUser } from './refreshCurrentUser';
import { SignOnMark } from './SignOnMark';
import { SuccessLoginPageClass } from './SuccessLoginPageClass';

const { features } = AppConfig;

beforeEach(() => void (AppConfig.features = { keyCloak: true }));

afterEach(() => {
  AppConfig.features = features;
  sessionStore.remove('back-page');
  CurrentUser.dropUser();
  vi.restoreAllMocks();
});

test.each([
  ['has given up the sign-on', () => new LoginViewModel().setBackPage({ pageId: undefined, params: {} })],
  [
    'may not open it',
    () => {
      vi.spyOn(AddressQuery, 'takeLanding').mockReturnValue({ accessToken: 't' });
      vi.spyOn(CheckAuth, 'check').mockReturnValue(false);
      vi.spyOn(Calverin, 'openMainPage').mockReturnValue();
      SignOnMark.leave();
      new SuccessLoginPageClass().onBeforeShow();
    },
  ],
  [
    'has logged in through another tab, and out again',
    () => {
      const bus = new EventBus('single-sign-on');
      new LoginViewModel().install(bus);
      bus.trig(CalverinEvents.onLogout);
    },
  ],
])('the page of a link is forgotten when its reader %s', (_, goOn) => {
  new LoginViewModel().setBackPage({ pageId: 'project-works', params: { pj: 'secret' } });
  expect(sessionStore('back-page')).toMatchObject({ id: 'project-works' });
  goOn();
  expect(sessionStore('back-page')).toBeNull();
});

test('a user whose record could not be read after the sign-on is read again, until it is complete', () => {
  vi.spyOn(OpenSession, 'isOpen').mockReturnValue(true);
  const bus = new EventBus('single-sign-on');
  const refresh = vi.fn(async () => {});
  completeCurrentUser(bus, refresh);
  CurrentUser.setUser({ accessToken: 't', id: 'u', settings: {} });
  bus.trig(CalverinEvents.onLogin, { appStarted: true });
  bus.trig(OnlineCheckEvents.online);
  CurrentUser.updateUserFields({ email: 'user@example.com' });
  bus.trig(OnlineCheckEvents.online);
  expect(refresh.mock.calls).toEqual([['u'], ['u']]);
});

const spoken: string[] = [];

test.each<[string, (field: HTMLElement) => void, string]>([
  ['is spoken at once', () => {}, 'now ru'],
  [
    'is spoken at once although a closed menu is in the page',
    (field) => {
      field.innerHTML = '<p role="dialog"></p>';
      field.className = 'MuiModal-hidden';
    },
    'now ru',
  ],
  [
    'waits for the next start if he has typed something',
    (field) => void field.dispatchEvent(new Event('input', { bubbles: true })),
    'later ru',
  ],
  ['waits for the next start if a dialog is open', (field) => void (field.role = 'dialog'), 'later ru'],
])('after single sign-on the language of the user %s', async (_, act, expected) => {
  spoken.length = 0;
  const bus = new EventBus('single-sign-on');
  completeCurrentUser(bus);
  bus.trig(CalverinEvents.onLogin, {});
  const restore = startDataSide.fill(async () => {});
  vi.spyOn(LanguageSwitcher, 'setLang').mockImplementation((lang) => void spoken.push(`now ${lang}`));
  vi.spyOn(LanguageSwitcher, 'remember').mockImplementation((lang) => void spoken.push(`later ${lang}`));
  const getById = async () => Object.assign(new User(), { id: 'u', lang: 'ru' });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  CurrentUser.setUser({ accessToken: 't', id: 'u', settings: {} });
  const field = document.body.appendChild(document.createElement('div'));
  act(field);
  await refreshCurrentUser('u');
  field.remove();
  restore();
  expect(spoken.join(', ')).toBe(expected);
});
