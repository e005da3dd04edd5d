import { afterEach, expect, test, vi } from 'vitest';
import { dom } from '../dom/dom';
import { showMarkup, tap, textsOf } from '../dom/testMarkup.testing';
import { ContextMenuClass } from './ContextMenuClass';
import { FlowFontClass } from './FlowFontClass';
import { InputFieldApplyClass } from './InputFieldApplyClass';
import { MaterialInput } from './MaterialInput';
import { SimpleUploadButton } from './SimpleUploadButton';
import { ToggleListClass } from './ToggleListClass';

afterEach(() => void vi.useRealTimers());

test.each<[string, string, string[], string[]]>([
  ['Enter, and the blur after it', 'abc', ['Enter', 'blur'], ['abc']],
  ['leaving the field', 'abc', ['blur'], ['abc']],
  ['the button, which takes the focus first', 'abc', ['blur', 'button'], ['abc']],
  ['leaving it with too long a text', 'abcdefg', ['blur'], ['abcde']],
  ['leaving it unchanged', '', ['blur'], []],
])('a field is applied by %s', (_, text, steps, applied) => {
  vi.useFakeTimers();
  const onApply = vi.fn();
  const place = showMarkup('<input />');
  const field = new InputFieldApplyClass({ el: place.find('input'), maxLen: 5, onApply }).getEl();
  field.val(text).trigger('input');
  for (const step of steps) {
    if (step === 'button') tap(place, 'button');
    else field[0]!.dispatchEvent(step === 'blur' ? new FocusEvent(step) : new KeyboardEvent('keydown', { key: step }));
  }
  vi.runAllTimers();
  expect(onApply.mock.calls.flat()).toEqual(applied);
});

test('the container of a field tells whether it is empty, at first and when the field is left', () => {
  const place = showMarkup('<p><input class="material-input-field" /></p>'.repeat(2));
  const [first, second] = place.find<HTMLInputElement>('input');
  const marks = () => [first, second].map((field) => field!.parentElement!.className);
  MaterialInput.install();
  second!.value = 'Tower A';
  MaterialInput.processFields(place);
  expect(marks()).toEqual(['empty', '']);

  [first!.value, second!.value] = ['Tower B', ''];
  for (const field of [first, second]) field!.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  expect(marks()).toEqual(['', 'empty']);
});

test('chosen files are sorted by their type, and can be chosen again', () => {
  vi.useFakeTimers();
  const heard: string[] = [];
  const input = showMarkup('<input type="file" multiple />').find('input');
  SimpleUploadButton(input, {
    types: ['IMAGE'],
    onDone: ({ name }) => heard.push(name),
    onFail: (code) => heard.push(code),
  });
  const chosen = new DataTransfer();
  for (const type of ['image/png', 'application/pdf']) chosen.items.add(new File([], type, { type }));
  input.prop('files', chosen.files).trigger('change');
  vi.runAllTimers();
  input.trigger('change');
  expect(heard).toEqual(['image/png', 'wrong type', 'no select']);
});

test('a second menu takes the place of the first, and leaves nothing behind', () => {
  const [menu, body, onAction] = [new ContextMenuClass(false), dom(document.body), vi.fn()];
  for (const title of ['first', '<second>'])
    menu.openContextMenu([{ dataAction: title, title }], { top: 0, left: 0 }, onAction);
  expect(textsOf(body, '.context-menu-option')).toEqual(['<second>']);
  body.find('.context-menu-option').trigger('click');
  expect([onAction.mock.calls, body.find('.context-menu, .context-menu-wrapper').length]).toEqual([[['<second>']], 0]);
});

test.each([
  ['', '18px'],
  ['12', '14.8px'],
  ['123456789012', '10px'],
])('the letters of "%s" measure %s', (text, size) => {
  const [font, element] = [new FlowFontClass(), showMarkup(text)];
  font.setOptions(element, { min: 0, max: 5, minFont: 10, maxFont: 18 });
  font.updateFontSize();
  expect(element[0]!.style.fontSize).toBe(size);
});

test('toggles tell what is on, unless the change is refused or made in silence', () => {
  const [list, onToggle, place] = [new ToggleListClass(), vi.fn(), showMarkup('{{include(panes/counts-toggle)}}')];
  list.init({
    items: [{ id: 1, isTurnedOn: true }, { id: 2 }],
    onToggle,
    canChangeState: (_, isOn) => isOn || list.countTurnedOn() > 1,
  });
  list.prepareContent(place);
  for (const id of [1, 2, 1]) tap(place, `.toggle-item[data-id=${id}]`);
  list.setItemsState({ 1: true });
  expect([onToggle.mock.calls, list.getState()]).toEqual([[[[1, 2]], [[2]]], { 1: true, 2: true }]);
});
