import { expect, onTestFinished, test } from 'vitest';
import { fitPicture } from './fitPicture';
import { ZoomImage } from './ZoomImage';

test.each([
  ['a large photo', [4000, 3000], [1040, 843], [1000, 750]],
  ['a small picture keeps its size', [200, 100], [1440, 900], [200, 100]],
  ['a portrait photo on a phone', [3000, 4000], [390, 844], [350, 466]],
])('%s fits its room', (_, [width, height], [roomWidth, roomHeight], [shownWidth, shownHeight]) => {
  const room = { width: roomWidth!, height: roomHeight! };
  expect(fitPicture({ width: width!, height: height! }, room)).toEqual({ width: shownWidth, height: shownHeight });
});

function open() {
  const frame = document.createElement('div');
  frame.style.cssText =
    'position: fixed; inset: 0 auto auto 0; width: 400px; height: 300px; display: grid; place-items: center';
  const picture = document.createElement('div');
  picture.style.cssText = 'width: 400px; height: 200px';
  frame.append(picture);
  document.body.append(frame);
  onTestFinished(() => frame.remove());
  const zoom = new ZoomImage(picture, frame);
  zoom.startDrag();
  zoom.startDrag();
  const wheel = (notches: number, clientX = 100, clientY = 150) =>
    frame.dispatchEvent(new WheelEvent('wheel', { deltaY: 100 * notches, clientX, clientY, cancelable: true }));
  const point = (type: string, pointerId: number, clientX: number, clientY: number) =>
    frame.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY }));
  frame.setPointerCapture = () => {};
  const box = () => {
    const { left, top, width, height } = picture.getBoundingClientRect();
    return [left, top, width, height].map(Math.round);
  };
  return { zoom, wheel, point, box };
}

test('the wheel zooms around the pointer in small steps, never beyond the whole picture', () => {
  const { wheel, box } = open();
  wheel(-1);
  expect(box()).toEqual([-10, 40, 440, 220]);
  for (let notch = 0; notch < 3; notch++) wheel(1, 300, 250);
  expect(box()).toEqual([0, 50, 400, 200]);
  for (let notch = 0; notch < 200; notch++) wheel(-1);
  expect(box().slice(2)).toEqual([4000, 2000]);
});

test('a picture is dragged only as far as it covers the frame, and two fingers zoom it', () => {
  const { point, box, zoom } = open();
  point('pointerdown', 1, 100, 100);
  point('pointermove', 1, 150, 180);
  expect(box()).toEqual([0, 50, 400, 200]);

  point('pointerdown', 2, 250, 180);
  point('pointermove', 2, 350, 180);
  expect(box().slice(2)).toEqual([800, 400]);
  point('pointerup', 2, 350, 180);
  point('pointermove', 1, 900, 900);
  expect(box()).toEqual([0, 0, 800, 400]);
  point('pointermove', 1, -900, -900);
  expect(box()).toEqual([-400, -100, 800, 400]);
  zoom.reset();
  expect(box()).toEqual([0, 50, 400, 200]);
});
