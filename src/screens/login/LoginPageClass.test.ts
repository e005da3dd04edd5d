import { afterEach, expect, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Templater } from '~/page-framework/dom/Templater';
import { LoginPageClass } from './LoginPageClass';
import { LoginViewModel } from './LoginViewModel';

Templater.set({ login: '<div></div>' });

afterEach(() => CurrentUser.dropUser());

test('drawn anew in the language of a user who has just logged in, the page begins no other login', () => {
  const model = new LoginViewModel();
  const begin = vi.spyOn(model, 'switchToStartPage').mockReturnValue();
  const page = new LoginPageClass(model);
  page.onShow();
  expect(begin).toHaveBeenCalledOnce();
  page.onBeforeChange(false);
  CurrentUser.setUser({ id: 'u', accessToken: 't' });
  page.onShow();
  expect(begin).toHaveBeenCalledOnce();
  expect(document.body.className).not.toContain('page-login-bg');
});
