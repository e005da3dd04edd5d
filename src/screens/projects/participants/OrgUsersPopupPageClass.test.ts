import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { dom } from '~/page-framework/dom/dom';
import { OrgUsersPopupPageClass } from './OrgUsersPopupPageClass';

test('users that cannot be read are a failure, not an organisation without people', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  onTestFinished(() => void vi.restoreAllMocks());
  const getAll = () => Promise.reject({ status: 500, message: 'Server error' });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);
  const popup = new OrgUsersPopupPageClass();
  popup.prepareDomContent(dom(document.createElement('div')));
  popup.onShow();
  await expect.poll(() => notices).toHaveLength(1);
});
