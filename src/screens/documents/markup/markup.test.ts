import { expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { ZoomImage } from '../preview/ZoomImage';
import { AttachmentRenderView } from './AttachmentRenderView';
import { readMark } from './dragTools';
import type { Mark } from './DrawQueue';
import { reduceStroke } from './reduceStroke';

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/edit-task-v2/show-preview.html', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
);

test.each([
  [
    'a straight stroke keeps its ends',
    [
      [0, 0],
      [50, 4],
      [100, -3],
      [200, 0],
    ],
    [
      [0, 0],
      [200, 0],
    ],
  ],
  [
    'a corner stays',
    [
      [0, 0],
      [100, 0],
      [200, 0],
      [200, 100],
      [200, 200],
    ],
    [
      [0, 0],
      [200, 0],
      [200, 200],
    ],
  ],
  [
    'a line on which the pen goes back stays',
    [
      [0, 0],
      [100, 0],
      [200, 0],
      [100, 0],
      [50, 0],
      [50, 100],
    ],
    [
      [0, 0],
      [200, 0],
      [50, 0],
      [50, 100],
    ],
  ],
  [
    'two points stay',
    [
      [0, 0],
      [1, 1],
    ],
    [
      [0, 0],
      [1, 1],
    ],
  ],
])('%s', (_, points, kept) => {
  const toPoint = ([x, y]: number[]) => ({ x: x!, y: y! });
  expect(reduceStroke(points.map(toPoint), 20)).toEqual(kept.map(toPoint));
});

function paper(width: number, height: number): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const context = canvas.getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  return canvas;
}

/** As a phone stores a portrait photo: the pixels lie on their side, and a tag tells to turn them. */
async function makeTurnedPhoto(): Promise<string> {
  const photo = await new Promise<Blob>((resolve) => paper(800, 400).toBlob((blob) => resolve(blob!), 'image/jpeg'));
  const bytes = new Uint8Array(await photo.arrayBuffer());
  // The first segment of the file: "Exif", a header of big-endian numbers, and one entry, the orientation 6.
  const tag = [0xff, 0xe1, 0, 34, 69, 120, 105, 102, 0, 0, 77, 77, 0, 42, 0, 0, 0, 8, 0, 1, 1, 18, 0, 3, 0, 0, 0, 1];
  const value = [0, 6, 0, 0, 0, 0, 0, 0];
  const turned = new Blob([bytes.slice(0, 2), new Uint8Array([...tag, ...value]), bytes.slice(2)]);
  const address = URL.createObjectURL(turned);
  onTestFinished(() => URL.revokeObjectURL(address));
  return address;
}

async function open(address = paper(800, 400).toDataURL(), type = 'image/png', marks?: readonly Mark[]) {
  const picture = new Image();
  picture.src = address;
  await picture.decode();
  const page = document.createElement('div');
  page.innerHTML = '<div class="frame"><div class="place"></div></div>';
  page.style.cssText = 'position: fixed; inset: 0 auto auto 0; width: 400px';
  picture.style.cssText = 'width: 400px; display: block';
  const place = page.querySelector<HTMLElement>('.place')!;
  place.style.position = 'relative';
  place.append(picture);
  const toolBar = new DOMParser().parseFromString(template!, 'text/html').querySelector<HTMLElement>('.toolbox')!;
  page.append(toolBar);
  document.body.append(page);
  const saved: string[] = [];
  const zoom = new ZoomImage(place, page.querySelector('.frame')!);
  const editor = new AttachmentRenderView({
    picture,
    toolBar,
    zoom,
    type,
    marks,
    onSave: (url) => saved.push(url),
  });
  onTestFinished(() => {
    editor.destroy();
    page.remove();
  });
  const drawingPlace = picture.nextElementSibling as HTMLElement;
  const press = (id: string) => toolBar.querySelector<HTMLElement>(`#${id}`)!.click();
  const point = (type: string, clientX: number, clientY: number, isPrimary = true) =>
    drawingPlace.dispatchEvent(new PointerEvent(type, { clientX, clientY, isPrimary }));
  const drag = (...points: [x: number, y: number][]) =>
    points.forEach(([x, y], index) =>
      point(index ? (index === points.length - 1 ? 'pointerup' : 'pointermove') : 'pointerdown', x, y),
    );
  async function pixels() {
    press('save');
    const result = new Image();
    result.src = saved.at(-1)!;
    await result.decode();
    const { naturalWidth: width, naturalHeight: height } = result;
    const copy = paper(width, height).getContext('2d')!;
    copy.drawImage(result, 0, 0);
    return {
      size: [width, height],
      at: (x: number, y: number) => [...copy.getImageData(x, y, 1, 1).data].slice(0, 3),
    };
  }
  const isOn = (id: string) => !toolBar.querySelector(`#${id}`)!.classList.contains('disabled');
  return { editor, press, point, drag, pixels, isOn, saved };
}

const RED = [255, 0, 0];
const WHITE = [255, 255, 255];

test('marks lie on the pixels of the picture under the pointer, and are saved in its own size', async () => {
  const { press, drag, pixels } = await open();
  press('line');
  drag([50, 50], [120, 50], [150, 50]);
  press('rect');
  drag([300, 150], [250, 100]);
  press('circle');
  drag([100, 150], [120, 150]);
  const { size, at } = await pixels();
  expect(size).toEqual([800, 400]);
  expect([at(200, 100), at(320, 100), at(500, 250), at(560, 200), at(240, 300), at(200, 300)]).toEqual([
    RED,
    WHITE,
    RED,
    RED,
    RED,
    WHITE,
  ]);
});

test('a portrait photo that is stored on its side is saved upright', async () => {
  const { press, drag, pixels } = await open(await makeTurnedPhoto());
  press('line');
  drag([100, 400], [300, 400]);
  const { size, at } = await pixels();
  expect(size).toEqual([400, 800]);
  expect([at(200, 400), at(200, 200)]).toEqual([RED, WHITE]);
});

test('a transparent picture with the name of a JPEG keeps a light background', async () => {
  const drawing = Object.assign(document.createElement('canvas'), { width: 800, height: 400 }).toDataURL();
  const { press, drag, pixels } = await open(drawing, 'image/jpeg');
  press('line');
  drag([50, 50], [150, 50]);
  expect((await pixels()).at(600, 300)).toEqual(WHITE);
});

test('a photo larger than any canvas of the browser is saved smaller, with its marks in place', async () => {
  const { press, drag, pixels } = await open();
  press('line');
  drag([50, 50], [150, 50]);
  const refused = vi.spyOn(CanvasRenderingContext2D.prototype, 'getImageData').mockReturnValueOnce(new ImageData(1, 1));
  onTestFinished(() => refused.mockRestore());
  const { size, at } = await pixels();
  expect(size).toEqual([640, 320]);
  expect([at(160, 80), at(320, 80)]).toEqual([RED, WHITE]);
});

test('on a large photo the marks grow with it', async () => {
  const { press, drag, pixels } = await open(paper(4000, 2000).toDataURL());
  press('line');
  drag([100, 100], [300, 100]);
  const { at } = await pixels();
  // Six pixels of a usual picture.
  expect([at(2000, 990), at(2000, 1010), at(2000, 1020)]).toEqual([RED, RED, WHITE]);
});

test('a long text goes on in the next line before it reaches the edge of the picture, and moves up from the lower edge', async () => {
  vi.spyOn(window, 'prompt').mockReturnValue('Crack beside the window, 3 mm wide');
  const { press, drag, isOn, pixels } = await open();
  press('text');
  drag([300, 195], [300, 195]);
  await expect.poll(() => isOn('save')).toBe(true);
  const { at } = await pixels();
  for (const top of [362, 386]) {
    const line = Array.from({ length: 200 }, (_, left) => at(600 + left, top).join());
    expect(line).toContain(RED.join());
  }
});

test('a dictated text whose end does not fit is told', async () => {
  const tell = vi.fn();
  onTestFinished(notify.fill(tell));
  vi.spyOn(window, 'prompt').mockReturnValue('Crack '.repeat(20));
  const { press, drag } = await open();
  press('text');
  drag([50, 50], [50, 50]);
  await expect.poll(() => tell.mock.calls).toEqual([['warning', expect.any(String)]]);
});

test('a palm that touches the picture does not end the line', async () => {
  const { press, point, pixels } = await open();
  press('line');
  point('pointerdown', 50, 50);
  for (const type of ['pointerdown', 'pointerup']) point(type, 50, 150, false);
  point('pointermove', 100, 50);
  point('pointerup', 150, 50);
  const { at } = await pixels();
  expect([at(200, 100), at(290, 100), at(100, 200)]).toEqual([RED, RED, WHITE]);
});

test('a small letter written by hand stays as it was written, also where the pen goes back on its own line', async () => {
  const { press, drag, pixels } = await open();
  press('pen');
  drag([50, 50], [50, 60], [50, 70], [50, 60], [50, 50], [60, 50], [60, 58], [50, 58]);
  // A full stop.
  drag([70, 70], [70, 70]);
  const { at } = await pixels();
  expect([at(100, 136), at(120, 108), at(110, 116), at(140, 140)]).toEqual([RED, RED, RED, RED]);
});

test('marks of every kind that a phone has kept as texts are drawn as before', async () => {
  vi.spyOn(window, 'prompt').mockReturnValue('3 mm');
  const before = await open();
  before.press('text');
  before.drag([200, 100], [200, 100]);
  await expect.poll(() => before.isOn('save')).toBe(true);
  ['pen', 'line', 'rect', 'circle', 'arrow'].forEach((kind, index) => {
    before.press(kind);
    before.drag([50 * index + 50, 50], [50 * index + 60, 90], [50 * index + 90, 70]);
  });
  before.press('save');
  const after = await open(undefined, undefined, before.editor.writeMarks().map(readMark));
  after.press('save');
  expect(after.editor.writeMarks()).toHaveLength(6);
  expect(after.saved).toEqual(before.saved);
});

test('undo takes the last mark, redo brings it back until another is drawn, and nothing drawn is nothing saved', async () => {
  const { editor, press, drag, isOn, saved } = await open();
  press('save');
  expect([saved.length, editor.isChanged(), isOn('undo')]).toEqual([0, false, false]);
  press('pen');
  drag([10, 10], [60, 10], [60, 60]);
  press('arrow');
  drag([100, 100], [150, 100]);
  press('undo');
  press('undo');
  press('redo');
  expect([editor.isChanged(), isOn('undo'), isOn('redo')]).toEqual([true, true, true]);
  drag([10, 100], [20, 100]);
  expect(isOn('redo')).toBe(false);
  press('undo');
  press('undo');
  press('undo');
  expect([editor.isChanged(), isOn('save')]).toEqual([false, false]);
});
