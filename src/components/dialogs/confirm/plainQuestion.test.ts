import { expect, test, vi } from 'vitest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CANCEL_BUTTON_CLICKED_REASON } from './CANCEL_BUTTON_CLICKED_REASON';
import { ConfirmDialog } from './ConfirmDialog';
import { confirmDiscard } from './confirmDiscard';

vi.mock('./askToConfirm', () => ({
  get askToConfirm() {
    throw new Error('offline');
  },
}));

test.each([true, false])('where the dialog cannot be loaded, the browser asks once: %s', async (answer) => {
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(true);
  const ask = vi.spyOn(window, 'confirm').mockReset().mockReturnValue(answer);
  const tapTwice = () => Promise.all([confirmDiscard('Lose the changes?'), confirmDiscard('Lose the changes?')]);
  expect(await tapTwice()).toEqual([answer, answer]);
  expect(await tapTwice()).toEqual([answer, answer]);
  expect(ask.mock.calls).toEqual([['Lose the changes?'], ['Lose the changes?']]);
});

test('its "cancel" is not the "no" after which works are copied without their documents', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(false);
  await expect(ConfirmDialog('Copy the documents too?')).rejects.not.toBe(CANCEL_BUTTON_CLICKED_REASON);
});
