import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import { DateRangeDialog } from './DateRangeDialog';

test('one tap chooses a single day, whatever period was chosen before', async () => {
  speakInTests('en');
  const onChange = vi.fn();
  const place = document.body.appendChild(document.createElement('div'));
  const [from, to] = [new Date(2024, 2, 4), new Date(2024, 2, 8)];
  const end = renderRoot(place, <DateRangeDialog values={[from, to]} onChange={onChange} onClose={() => {}} />);
  await page.getByRole('button', { name: /, 6 March/ }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  expect(onChange.mock.calls).toEqual([[[new Date(2024, 2, 6), null]]]);
  end();
});
