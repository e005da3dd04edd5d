import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { EventBus } from '~/kernel/base/EventBus';
import { KeyboardPopupEvents } from '~/vocabulary/events/pages/KeyboardPopupEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { dom, type Elements } from './dom';
import { FixClicksClass } from './FixClicks';
import { KeyboardPopupHelperClass } from './KeyboardPopupHelper';
import { TapEventsClass } from './kvclick';

let page: Elements;
let end: () => void;

function show(markup: string): Elements {
  page = dom.parse(`<div class="kv-container">${markup}</div>`).appendTo(document.body);
  return page;
}

afterEach(() => {
  end();
  page.remove();
  document.querySelector('.kv-keyboard-popup-helper')?.remove();
});

test('a page switch swallows the clicks that follow, but not those of code and keys', async () => {
  const bus = new EventBus('guards');
  const taps = new TapEventsClass();
  end = new FixClicksClass(taps, bus, () => true).install();
  const clicked = vi.fn();
  const box = show('<label><input type="checkbox"> A</label>').find<HTMLInputElement>('input')[0]!;
  box.addEventListener('click', clicked);

  bus.trig(NavigationEvents.onBeforePageShow, {} as never);
  expect(taps.isPrevent()).toBe(true);
  // A slow machine may need longer for the click than the guard lasts, so the guard is extended.
  taps.imPrevent(10_000);
  await userEvent.click(box);
  expect([clicked.mock.calls.length, box.checked]).toEqual([0, false]);
  // A programmatic click, like that of a widget which opens the file chooser.
  box.click();
  box.focus();
  await userEvent.keyboard(' ');
  expect(clicked).toHaveBeenCalledTimes(2);
  await expect.poll(() => taps.isPrevent()).toBe(false);
  await userEvent.click(box);
  expect(clicked).toHaveBeenCalledTimes(3);
});

test('the keyboard stays up between two fields, and the field in use stands below the header', async () => {
  const bus = new EventBus('guards');
  const heard: string[] = [];
  bus.on(KeyboardPopupEvents.onShow, (field) => void heard.push(`show ${field?.id ?? ''}`));
  bus.on(KeyboardPopupEvents.onHide, () => void heard.push('hide'));
  end = new KeyboardPopupHelperClass(bus, () => true).install();
  const room = '<p style="height: 900px"></p>';
  const scroller = show(`<div class="kv-page"><div class="n-fixed" style="height: 50px"></div>
    <div class="kv-page-inside-container-scroll" style="height: 300px; overflow: auto">
      ${room}<input type="text" id="a">${room}<input type="search" id="b">${room}
    </div></div>`).find('.kv-page-inside-container-scroll')[0]!;

  for (const id of ['a', 'b']) {
    page.find(`#${id}`)[0]!.focus();
    const below = page.find(`#${id}`)[0]!.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
    expect(Math.round(below)).toBe(50);
  }
  expect(document.body.classList).toContain('kv-keyboard-popup');
  page.find('#b')[0]!.blur();
  expect(heard).toEqual(['show ', 'show a', 'show ', 'show b']);
  await expect.poll(() => heard.at(-1)).toBe('hide');
  expect(document.body.classList).not.toContain('kv-keyboard-popup');
});
