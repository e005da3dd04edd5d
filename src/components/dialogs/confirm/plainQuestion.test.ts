import { expect, test, vi } from 'vitest';
import { confirmDiscard } from './confirmDiscard';

vi.mock('./askToConfirm', () => ({
  get askToConfirm() {
    throw new Error('offline');
  },
}));

test.each([true, false])('where the dialog cannot be loaded, the browser asks: %s', async (answer) => {
  const ask = vi.spyOn(window, 'confirm').mockReturnValue(answer);
  expect(await confirmDiscard('Lose the changes?')).toBe(answer);
  expect(ask.mock.lastCall).toEqual(['Lose the changes?']);
});
