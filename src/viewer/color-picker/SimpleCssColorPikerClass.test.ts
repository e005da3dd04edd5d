import { expect, onTestFinished, test } from 'vitest';
import { cdp } from 'vitest/browser';
import { SimpleCssColorPikerClass } from './SimpleCssColorPikerClass';

function make() {
  const parent = document.body.appendChild(document.createElement('div'));
  const changes: string[] = [];
  const picker = new SimpleCssColorPikerClass(parent, { onChange: (color) => changes.push(color) });
  onTestFinished(() => parent.remove());
  /** Places are shares of the area's width and height. */
  const send = (type: string, selector: string, across: number, down: number) => {
    const area = parent.querySelector(selector)!;
    const { x, y, width, height } = area.getBoundingClientRect();
    const place = { clientX: x + across * width, clientY: y + down * height, bubbles: true };
    (type === 'pointerdown' ? area : document).dispatchEvent(new PointerEvent(type, place));
  };
  return { picker, changes, send };
}

test.each([
  ['red', '#ff0000', 'rgba(255, 0, 0, 0.5)'],
  ['#0FF', '#00ffff', 'rgba(0, 255, 255, 0.5)'],
  ['rgb(255,0,255)', 'rgb(255, 0, 255)', 'rgba(255, 0, 255, 0.5)'],
  ['rgba(0,0,255,0.25)', 'rgba(0, 0, 255, 0.25)', 'rgba(0, 0, 255, 0.5)'],
  ['hsl(120, 100%, 50%)', 'hsl(120, 100%, 50%)', 'hsla(120, 100%, 50%, 0.5)'],
  ['hsl(0, 0%, 100%)', 'hsl(0, 0%, 100%)', 'hsla(0, 0%, 100%, 0.5)'],
])('%s comes back as %s, and half transparent as %s', (given, answer, faded) => {
  const { picker, changes, send } = make();
  picker.show(given);
  expect(picker.getColor()).toBe(answer);
  send('pointerdown', '.slider-alpha-wrap', 0.5, 0.5);
  picker.destroy();
  expect(changes).toEqual([faded]);
});

test('only a new color is announced', () => {
  const { picker, changes } = make();
  picker.show();
  for (const text of ['#000', 'blue', 'no color', '#00f']) picker.setColor(text);
  expect(changes).toEqual(['#0000ff']);
});

test('a drag goes on beyond the edges of its area, until the release', () => {
  const { picker, changes, send } = make();
  picker.show('#00f');
  send('pointerdown', '.choose-color', 0, 0);
  send('pointermove', '.choose-color', 3, -2);
  send('pointermove', '.choose-color', 0.5, 4);
  send('pointerup', '.choose-color', 0.5, 4);
  send('pointermove', '.choose-color', 0.5, 0.5);
  expect(changes).toEqual(['#ffffff', '#0000ff', '#000000']);
});

test('colors are converted as the browser converts them', () => {
  const { picker } = make();
  for (let hue = 0; hue < 360; hue += 35) {
    const { r, g, b } = picker.str2rgba(`hsl(${hue}, 60%, 40%)`)!;
    const own = picker.hsl2rgb(hue, 60, 40);
    expect(Math.max(Math.abs(own.r - r), Math.abs(own.g - g), Math.abs(own.b - b))).toBeLessThanOrEqual(1);
    expect(picker.rgb2hsl(r, g, b)).toEqual({ h: hue, s: 60, l: 40 });
    expect(picker.hex2rgb(picker.rgb2hex(r, g, b))).toEqual({ r, g, b });
  }
});

test('forced colours do not change what a new mark is drawn in', async () => {
  const force = async (value: string) => {
    await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'forced-colors', value }] });
  };
  onTestFinished(() => force(''));
  await force('active');
  expect(make().picker.str2hex('red')).toBe('#ff0000');
});
