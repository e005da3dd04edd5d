import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderRoot } from '~/components/root/renderRoot';
import { IssueTextField } from './IssueTextField';

test.each([
  ['that was longer already keeps its end', '12345678', '2345678x'],
  ['cannot grow over its limit', '1234', '234xy'],
])('a corrected text %s', async (_, value, saved) => {
  const onSave = vi.fn();
  const place = document.body.appendChild(document.createElement('div'));
  const field = <IssueTextField label="Number" placeholder="" value={value} maxLength={5} onSave={onSave} />;
  onTestFinished(renderRoot(place, field));
  await page.getByLabelText('Number').click();
  await userEvent.keyboard('{Home}{Delete}{End}xyz');
  const canLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(canLeave()).toBe(false);
  await userEvent.keyboard('{Tab}');
  expect(onSave.mock.calls).toEqual([[saved]]);
});
