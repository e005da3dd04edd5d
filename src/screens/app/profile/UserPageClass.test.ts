import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { dom } from '~/page-framework/dom/dom';
import { Templater } from '~/page-framework/dom/Templater';
import { settle } from '~/page-framework/dom/testMarkup.testing';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { UserPageClass } from './UserPageClass';

Templater.set({
  user: '<div><div class="tq-avatar-box"></div><input class="default-field" data-field="name" kv-watch="change(name)" /></div>',
  'simple-upload-btn': '<input type="file" class="input-file" />',
  overflow: '<div></div>',
});

/** Anna opens her page, which sends her changes to `updateUser`. */
function openPage(updateUser: () => Promise<unknown>) {
  onTestFinished(startDataSide.fill(async () => {}));
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateUser } as never);
  CurrentUser.setUser({ accessToken: 't', id: 'anna', name: 'Anna', settings: {} });
  const page = new UserPageClass();
  page._draw();
  page.onShow();
  const field = page.content!.find('.default-field');
  const enter = (name: string) => {
    field.val(name)[0]!.dispatchEvent(new Event('input', { bubbles: true }));
    field.trigger('focusout');
  };
  return { page, field, enter, notices };
}

test('a name that is set back while its save is under way ends as the user left it', async () => {
  const answers: (() => void)[] = [];
  const updateUser = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)));
  const { field, enter } = openPage(updateUser);
  enter('Ana');
  enter('Anna');

  await expect.poll(() => answers.length).toBe(2);
  for (const answer of answers) answer();
  await settle();
  expect(updateUser.mock.calls).toMatchObject([[{ name: 'Ana' }], [{ name: 'Anna' }]]);
  expect([field.val(), CurrentUser.getCurrentUser()?.name]).toEqual(['Anna', 'Anna']);
});

test('all fields that the browser fills in at once are saved, although the user leaves only one', async () => {
  const updateUser = vi.fn(async () => {});
  const { page, field, enter } = openPage(updateUser);
  const phone = dom.parse('<input class="default-field" data-field="phone" />').appendTo(page.content!);
  Object.assign(page['scope'], { phone: '+79120000000' });
  phone[0]!.dispatchEvent(new Event('input', { bubbles: true }));
  enter('Ana');
  await expect.poll(() => updateUser.mock.calls).toMatchObject([[{ name: 'Ana' }], [{ phone: '+79120000000' }]]);
  expect(field.val()).toBe('Ana');
});

test('a save that fails after the user has left the page, and the app, covers nothing and is not told to the next one', async () => {
  let refuse: (failure: object) => void = () => {};
  const updateUser = vi.fn(() => new Promise((_, reject) => (refuse = reject)));
  const { page, enter, notices } = openPage(updateUser);
  enter('Ana');
  await expect.poll(() => updateUser.mock.calls.length).toBe(1);
  const covers = () => document.querySelectorAll('.kv-overflow-late').length;
  expect(covers()).toBe(1);
  page.onHide();
  expect(covers()).toBe(0);

  CurrentUser.dropUser();
  Broadcast.trig(CalverinEvents.onLogout);
  CurrentUser.setUser({ accessToken: 't2', id: 'next', settings: {} });
  refuse({ status: 403, message: 'no' });
  await settle();
  expect(notices).toEqual([]);
});

test('a refused change is not called a success because the token had run out and was renewed', async () => {
  const { field, enter, notices } = openPage(async () => {
    CurrentUser.updateUserFields({ accessToken: 'renewed' });
    throw { status: 400, message: 'refused' };
  });
  enter('Ana');
  await expect.poll(() => field.val()).toBe('Anna');
  expect(notices).toEqual(['refused']);
});

test('while the picture of a former user is on its way, the next one can choose his', async () => {
  onTestFinished(startDataSide.fill(async () => {}));
  const answers: ((user: object) => void)[] = [];
  const uploadMyAvatar = vi.fn<(file: File) => Promise<object>>(() => new Promise((resolve) => answers.push(resolve)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ uploadMyAvatar } as never);
  const updated: unknown[] = [];
  Broadcast.on(UserEntriesEvents.onUserUpdated, (user) => void updated.push(user));
  const page = new UserPageClass();
  page._draw();
  const box = page.content!.find('.tq-avatar-box');
  const choose = (name: string) => {
    const files = new DataTransfer();
    files.items.add(new File(['picture'], name));
    const input = box.find('input')[0] as HTMLInputElement;
    input.files = files.files;
    input.dispatchEvent(new Event('change'));
    return expect.poll(() => uploadMyAvatar.mock.lastCall?.[0].name).toBe(name);
  };

  CurrentUser.setUser({ accessToken: 't1', id: 'first', settings: {} });
  await choose('first.png');
  CurrentUser.dropUser();
  Broadcast.trig(CalverinEvents.onLogout);
  CurrentUser.setUser({ accessToken: 't2', id: 'next', settings: {} });
  await expect.poll(() => box.find('input').val()).toBe('');
  await choose('next.png');

  answers[0]!({ id: 'first' });
  await settle();
  expect([box.hasClass('progress'), updated]).toEqual([true, []]);
  answers[1]!({ id: 'next' });
  await settle();
  expect([box.hasClass('progress'), updated]).toEqual([false, [{ id: 'next' }]]);
});
