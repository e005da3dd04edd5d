/*
 * Times one more stroke of the pen over 200 others on a picture of 12 megapixels, and compares the
 * slowest move with repainting everything at each move. The markup view gets the toolbar of a
 * template and is driven by made-up pointer events and clicks, so its own handlers do the work.
 * Order counts at load: the picture is decoded and placed, the view made, the pen chosen, and the
 * strokes drawn before a bench runs.
 */
import { AttachmentRenderView } from '~/screens/documents/markup/AttachmentRenderView';
import { ZoomImage } from '~/screens/documents/preview/ZoomImage';
import type { Bench } from '../Bench.ts';

const [WIDTH, HEIGHT] = [4000, 3000];
const SHOWN = { width: 1000, height: 750 };
const STROKES = 200;
const MOVES = 100;
/** Few enough that the stroke can be drawn several times: a single frame may be slow because of another program. */
const TIMED_MOVES = 20;

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/edit-task-v2/show-preview.html', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
);

type Spot = readonly [x: number, y: number];

/** A wave across the picture, in pixels of the screen. */
const waveOf = (row: number): Spot[] =>
  Array.from({ length: MOVES }, (_, step) => [
    (step / MOVES) * SHOWN.width,
    (row / STROKES) * SHOWN.height * 0.9 + 30 + 25 * Math.sin(step / 3),
  ]);

async function makePicture(): Promise<HTMLImageElement> {
  const canvas = new OffscreenCanvas(WIDTH, HEIGHT);
  const context = canvas.getContext('2d')!;
  // A hundred stripes of 40 pixels; hsl takes hues past 360 round the circle, so 396 in the last
  // one is valid.
  for (let x = 0; x < WIDTH; x += 40) {
    context.fillStyle = `hsl(${x / 10} 20% 70%)`;
    context.fillRect(x, 0, 40, HEIGHT);
  }
  const picture = new Image();
  picture.src = URL.createObjectURL(await canvas.convertToBlob({ type: 'image/jpeg' }));
  await picture.decode();
  picture.style.cssText = `display: block; width: ${SHOWN.width}px; height: ${SHOWN.height}px`;
  return picture;
}

const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(() => resolve(performance.now())));
/** The browser paints late: reading a pixel has it done now, so that it counts. */
const flush = (canvas: HTMLCanvasElement) => canvas.getContext('2d')!.getImageData(0, 0, 1, 1);

const picture = await makePicture();
const place = document.createElement('div');
place.style.cssText = 'position: fixed; inset: 0 auto auto 0';
place.append(picture);
const toolBar = new DOMParser().parseFromString(template!, 'text/html').querySelector<HTMLElement>('.toolbox')!;
document.body.append(place, toolBar);
// oxlint-disable-next-line no-new
new AttachmentRenderView({
  picture,
  toolBar,
  zoom: new ZoomImage(place, document.body),
  type: 'image/jpeg',
  onSave() {},
});
toolBar.querySelector<HTMLElement>('#pen')!.click();

/**
 * Nothing followed the picture in its place before the view was made, so this can be read only
 * afterwards.
 */
const paper = picture.nextElementSibling!;
const point = (type: string, [clientX, clientY]: Spot) =>
  paper.dispatchEvent(new PointerEvent(type, { clientX, clientY, isPrimary: true }));

for (let row = 0; row < STROKES; row++) {
  const wave = waveOf(row);
  point('pointerdown', wave[0]!);
  for (const spot of wave) point('pointermove', spot);
  point('pointerup', wave.at(-1)!);
}
await nextFrame();

/** The longest time that a frame spends on one move of the pointer. */
async function drawStroke(): Promise<number> {
  const wave = waveOf(STROKES / 2);
  const newest = paper.querySelectorAll('canvas')[1]!;
  let longest = 0;
  point('pointerdown', wave[0]!);
  // The first 80 moves are not timed; they make the stroke long before the 20 that count.
  for (const spot of wave.slice(0, -TIMED_MOVES)) point('pointermove', spot);
  await nextFrame();
  for (const spot of wave.slice(-TIMED_MOVES)) {
    // Callbacks of a frame run in the order they were asked for. This one comes before whatever
    // the move requests and drawn comes after it, so their difference is the drawing in between.
    // With 1 ms of handling, begun at 100 and drawn at 106, the move costs 7 ms; the idle wait for
    // the frame is left out.
    const begun = nextFrame();
    const handledAt = performance.now();
    point('pointermove', spot);
    const handled = performance.now() - handledAt;
    const drawn = nextFrame().then(() => {
      flush(newest);
      return performance.now();
    });
    longest = Math.max(longest, handled + (await drawn) - (await begun));
  }
  point('pointerup', wave.at(-1)!);
  // Undoing takes the stroke off again, so that each run starts from the same 200.
  toolBar.querySelector<HTMLElement>('#undo')!.click();
  return longest;
}

function redrawAll(): number {
  const canvas = Object.assign(document.createElement('canvas'), SHOWN);
  const context = canvas.getContext('2d')!;
  const strokes = Array.from({ length: STROKES }, (_, row) => waveOf(row));
  let longest = 0;
  for (let move = 0; move < MOVES; move++) {
    const startedAt = performance.now();
    context.drawImage(picture, 0, 0, SHOWN.width, SHOWN.height);
    for (const stroke of strokes) {
      context.beginPath();
      // After beginPath the first lineTo only sets the starting point, so no moveTo is needed.
      for (const [x, y] of stroke) context.lineTo(x, y);
      context.stroke();
    }
    flush(canvas);
    longest = Math.max(longest, performance.now() - startedAt);
  }
  return longest;
}

export const markup: Bench = {
  name: `drawing a further stroke over ${STROKES} on ${WIDTH} × ${HEIGHT}, longest frame`,
  unit: 'ms',
  limit: 16,
  run: drawStroke,
  baseline: { name: 'redrawing the picture and all strokes at each move', run: redrawAll },
};
