import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Templater } from '~/page-framework/dom/Templater';
import { settle } from '~/page-framework/dom/testMarkup.testing';
import { UserPageClass } from './UserPageClass';

Templater.set({
  user: '<div><input class="default-field" data-field="name" kv-watch="change(name)" /></div>',
  overflow: '<div></div>',
});

test('a name that is set back while its save is under way ends as the user left it', async () => {
  onTestFinished(startDataSide.fill(async () => {}));
  const answers: (() => void)[] = [];
  const updateUser = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ updateUser } as never);
  CurrentUser.setUser({ accessToken: 't', id: 'u', name: 'Anna', settings: {} });
  const page = new UserPageClass();
  page._draw();
  page.onShow();
  const field = page.content!.find('input');
  for (const name of ['Ana', 'Anna']) {
    field.val(name)[0]!.dispatchEvent(new Event('input', { bubbles: true }));
    field.trigger('focusout');
  }

  await expect.poll(() => answers.length).toBe(2);
  for (const answer of answers) answer();
  await settle();
  expect(updateUser.mock.calls).toMatchObject([[{ name: 'Ana' }], [{ name: 'Anna' }]]);
  expect([field.val(), CurrentUser.getCurrentUser()?.name]).toEqual(['Anna', 'Anna']);
});
