import { expect, test } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { LossNotices } from './LossNotices';
import { NotifyPresenter } from './NotifyPresenter';

const notices = () => [...document.querySelectorAll<HTMLElement>('.notistack-Snackbar')];
const shown = () => notices().map(({ textContent }) => textContent);
const close = (text: string) =>
  notices()
    .find(({ textContent }) => textContent === text)!
    .querySelector('button')!
    .click();

test('what was lost is told again at each login until its user has closed it, and to nobody else', async () => {
  NotifyPresenter.getInstance();
  LossNotices.install();
  const logOut = async () => {
    CurrentUser.dropUser();
    Broadcast.trig(CalverinEvents.onLogout);
    await expect.poll(shown).toEqual([]);
  };
  const logIn = (id: string) => {
    CurrentUser.setUser({ id, accessToken: id });
    Broadcast.trig(CalverinEvents.onLogin, {});
  };
  logIn('a');
  for (const text of ['1<br>x', '2<br>x', '3<br>x', '4', '5 &amp; 6', '7']) LossNotices.add('error', text);
  await expect.poll(shown).toEqual(['1x']);
  close('1x');
  await expect.poll(shown).toEqual(['2x']);
  await logOut();

  logIn('b');
  LossNotices.add('warning', 'of b');
  await expect.poll(shown).toEqual(['of b']);
  await logOut();

  logIn('a');
  await expect.poll(shown).toEqual(['2x']);
  close('2x');
  await expect.poll(shown).toEqual(['3x']);
  close('3x');
  await expect.poll(shown).toEqual(['45 & 67']);
  close('45 & 67');
  await expect.poll(shown).toEqual([]);
  LossNotices.add('error', '8');
  await logOut();
  logIn('a');
  await expect.poll(shown).toEqual(['8']);
  await logOut();
});
