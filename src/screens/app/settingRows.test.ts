import { expect, test, vi } from 'vitest';
import { PushCommandRegistry } from '../login/PushCommandRegistry';
import { settingRows } from './settingRows';

vi.mock('./saveMyUser', () => ({ saveMyUser: () => Promise.reject(new Error('refused')) }));

test('push notices that the server refuses to switch on are unsubscribed from again', async () => {
  const switched: boolean[] = [];
  PushCommandRegistry.setTransport({ setSubscription: (isOn) => void switched.push(isOn) });
  await settingRows['enable-push']!.change(true);
  expect(switched).toEqual([true, false]);
});
