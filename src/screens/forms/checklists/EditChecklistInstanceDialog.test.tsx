import { observable, runInAction } from 'mobx';
import { page, userEvent } from 'vitest/browser';
import { expect, onTestFinished, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import type { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { EditChecklistInstanceDialog } from './EditChecklistInstanceDialog';

test('a checklist in which a number is no number yet asks before it closes', async () => {
  speakInTests('en');
  CurrentUser.setUser({ id: 'ann', accessToken: 'x.e30.y' });
  const closeChecklist = vi.fn();
  const instance = { id: 'i', formId: 'f', title: 'Roof', data: {} };
  const presenter = observable.object(
    {
      isEditOpen: true,
      session: { follow: () => () => {} },
      currentChecklistInstance: instance,
      checklistEditForm: { scheme: { properties: { depth: { type: 'number', title: 'Depth' } } } },
      updateChecklistInstance: (data: object) =>
        runInAction(() => (presenter.currentChecklistInstance = { ...instance, data })),
      closeChecklist,
    },
    {},
    { deep: false },
  );
  const place = document.body.appendChild(document.createElement('div'));
  const unmount = renderRoot(
    place,
    <EditChecklistInstanceDialog presenter={presenter as unknown as ChecklistInstanceListPresenter} />,
  );
  onTestFinished(() => {
    unmount();
    place.remove();
    CurrentUser.dropUser();
  });
  await page.getByRole('textbox', { name: 'Depth' }).click();
  await userEvent.keyboard('10-12');
  await userEvent.keyboard('{Escape}');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByText('Enter a number')).toBeVisible();
  expect(closeChecklist).not.toHaveBeenCalled();
  await page.getByRole('textbox', { name: 'Depth' }).fill('12');
  await userEvent.keyboard('{Escape}');
  await expect.poll(() => closeChecklist.mock.calls.length).toBe(1);
});
