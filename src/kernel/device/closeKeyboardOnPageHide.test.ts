/*
 * Registers the handling on a bus of its own with a minimal phone bridge, then fires the hide and
 * pause events and checks whether the field has kept its focus.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import type { PhoneBridge } from '../bridge/PhoneBridge';
import { EventBus } from '../base/EventBus';
import { closeKeyboardOnPageHide } from './closeKeyboardOnPageHide';

afterEach(() => void (globalThis.phoneBridge = undefined));

test('a page that is being hidden loses the focus of its own field, and the keyboard closes', () => {
  const closed: boolean[] = [];
  // Must be set before the registration, which reads the bridge once and listens to nothing
  // without it.
  globalThis.phoneBridge = { keyboard: { close: () => closed.push(true) } } as unknown as PhoneBridge;
  const bus = new EventBus('keyboard');
  closeKeyboardOnPageHide(bus);
  const [page, other] = ['one', 'two'].map((name) => {
    const section = document.createElement('section');
    section.innerHTML = `<input type="text" aria-label="${name}">`;
    document.body.append(section);
    return section;
  });
  const field = page!.querySelector('input')!;
  field.focus();
  // The hidden page does not contain the field, so the focus stays, though the keyboard is told to
  // close all the same.
  bus.trig(NavigationEvents.onBeforePageHide, { content: [other] } as never);
  expect(document.activeElement).toBe(field);
  bus.trig(NavigationEvents.onBeforePageHide, { content: [page] } as never);
  expect(document.activeElement).toBe(document.body);
  // An event without content counts as having no roots, yet it closes the keyboard a third time.
  bus.trig(NavigationEvents.onBeforePageHide, { content: undefined } as never);
  expect(closed).toHaveLength(3);
  page!.remove();
  other!.remove();
});

test.each([
  ['textarea', {}],
  ['input', { type: 'tel' }],
])('a field is left when the user puts the app away, so that it saves its text: %s %o', (tag, properties) => {
  globalThis.phoneBridge = {} as PhoneBridge;
  const bus = new EventBus('keyboard');
  closeKeyboardOnPageHide(bus);
  const field = Object.assign(document.createElement(tag), properties);
  document.body.append(field);
  const save = vi.fn();
  field.onblur = save;
  field.focus();
  // Pause passes no page filter, so the focused field is left wherever it is.
  bus.trig(DeviceEvents.pause, new Event('pause'));
  expect(save).toHaveBeenCalledOnce();
  field.remove();
});
