import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { SelectDialogViewModel } from './SelectDialogViewModel';

test('a select dialog runs its selection while it is open, also when its methods are handed out', () => {
  const steps: unknown[] = [];
  const keys = () => steps.push('key');
  const press = () => document.dispatchEvent(new KeyboardEvent('keydown'));
  const model = new SelectDialogViewModel(
    { onOpen: () => steps.push('select'), onClose: () => steps.push('drop') },
    { hotKeyMethod: keys, useEnableScrolling: true },
  );
  document.addEventListener('keydown', keys);
  const stop = autorun(() => steps.push(model.isOpen));
  const [open, close] = (['open', 'close'] as const).map((name) => model[name]);

  open!();
  press();
  close!();
  close!();
  press();
  stop();
  document.removeEventListener('keydown', keys);
  expect(steps).toEqual([false, 'select', true, 'drop', false, 'drop', 'key']);
});
