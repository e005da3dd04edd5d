import { expect, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { PushCommandRegistry } from '../login/PushCommandRegistry';
import { settingRows } from './settingRows';

vi.mock('./saveMyUser', () => ({ saveMyUser: () => Promise.reject(new Error('refused')) }));

test('push notices that the server refuses to switch on are unsubscribed from again', async () => {
  vi.spyOn(CurrentUser, 'getUserSettings').mockReturnValue({ pushNotify: false });
  const switched: boolean[] = [];
  PushCommandRegistry.setTransport({ setSubscription: (isOn) => void switched.push(isOn) });
  await settingRows['enable-push']!.change(true);
  expect(switched).toEqual([true, false]);
});

test('without settings from the server the page shows what the app does: notices and positions are on', () => {
  vi.spyOn(CurrentUser, 'getUserSettings').mockReturnValue({});
  const names = ['enable-push', 'enable-email', 'enable-geolocation'];
  expect(names.map((name) => settingRows[name]!.isOn())).toEqual([true, true, true]);
});
