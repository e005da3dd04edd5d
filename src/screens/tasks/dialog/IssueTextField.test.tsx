import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { notify } from '~/kernel/ports/notify';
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

test('whose text replaces one that a colleague has written meanwhile is told that', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const place = document.body.appendChild(document.createElement('div'));
  let write: (text: string) => void;
  function Field() {
    const [value, setValue] = useState('');
    write = setValue;
    return <IssueTextField label="Description" placeholder="" value={value} maxLength={50} onSave={setValue} />;
  }
  onTestFinished(renderRoot(place, <Field />));
  const type = async (text: string, theirs?: string) => {
    await page.getByLabelText('Description').click();
    await userEvent.keyboard(text);
    if (theirs) write(theirs);
    await userEvent.keyboard('{Tab}');
  };
  await type('Loose handrail');
  await type(' at stair B');
  expect(notices).toEqual([]);
  await type('!', 'Lux < 5');
  expect(notices).toEqual([expect.stringContaining('Lux &lt; 5')]);
  await expect.element(page.getByLabelText('Description')).toHaveValue('Loose handrail at stair B!');
});
