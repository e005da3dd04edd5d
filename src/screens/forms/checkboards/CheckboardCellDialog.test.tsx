import { runInAction } from 'mobx';
import { page, userEvent } from 'vitest/browser';
import { expect, onTestFinished, test, vi } from 'vitest';
import { FormInstance } from '~/entities/form-instance/FormInstance';
import { renderRoot } from '~/components/root/renderRoot';
import { speakInTests } from '~/i18n/speakInTests.testing';
import type { UserWithClaims } from '~/server/session/CurrentUser';
import { CheckboardCellDialog } from './CheckboardCellDialog';
import { CheckboardCellPresenter } from './CheckboardCellPresenter';

test('a cell whose number is no number yet is not saved with the figures before the mistake; a missing value is no obstacle', async () => {
  speakInTests('en');
  const store = vi.fn(async (instance: FormInstance) => instance);
  const presenter = new CheckboardCellPresenter(store);
  const properties = { volume: { type: 'number', title: 'Volume' }, name: { type: 'text', title: 'Name' } };
  const form = { id: 'form', title: 'Cell', scheme: { properties, required: ['name'] } };
  presenter['session'].receive(new FormInstance({ id: 'cell', data: {} }, { id: 'user' } as UserWithClaims), form);
  runInAction(() => (presenter.isOpen = true));
  const place = document.body.appendChild(document.createElement('div'));
  const unmount = renderRoot(place, <CheckboardCellDialog presenter={presenter} />);
  onTestFinished(() => {
    unmount();
    place.remove();
  });
  const save = page.getByRole('button', { name: 'Save changes' });
  await page.getByRole('textbox', { name: 'Volume' }).click();
  await userEvent.keyboard('1.000.000');
  await save.click();
  await expect.element(page.getByText('Enter a number')).toBeVisible();
  expect(store).not.toHaveBeenCalled();
  await page.getByRole('textbox', { name: 'Volume' }).fill('1000000');
  await save.click();
  await expect.poll(() => store.mock.calls.map(([{ data }]) => data)).toEqual([{ volume: 1_000_000 }]);
});
