/*
 * Draws pictures of building findings by calculation and returns them as PNG bytes.
 * `drawSitePicture` asks a scene for the colour of a spot, dims it towards the corners and writes
 * it into a pixel buffer. The scenes build their surfaces from `roughness`, which rests on `cloud`
 * and finally on `grain`. Nothing is random: the same name, width and take give the same pixels.
 */
import { setImmediate } from 'node:timers/promises';
import { encodePng } from '../../sheets/encodePng.ts';

/**
 * Channels may hold fractions and exceed 255 while a colour is worked out; they are rounded and
 * capped when written.
 */
type Rgb = readonly [red: number, green: number, blue: number];

/** The colour at a spot: x runs from 0 to 4 and y from 0 to 3, downwards. */
type Scene = (x: number, y: number) => Rgb;

const [WIDE, HIGH] = [4, 3];

const mix = (a: Rgb, b: Rgb, share: number): Rgb => {
  const part = Math.min(1, Math.max(0, share));
  return [a[0] + (b[0] - a[0]) * part, a[1] + (b[1] - a[1]) * part, a[2] + (b[2] - a[2]) * part];
};
const lit = ([red, green, blue]: Rgb, light: number): Rgb => [red * light, green * light, blue * light];
/** 0 below `from`, 1 above `to`. */
const step = (from: number, to: number, value: number) => Math.min(1, Math.max(0, (value - from) / (to - from)));

/** A fixed value from 0 to 1 for each whole spot. */
function grain(x: number, y: number): number {
  // Mixes the coordinates as 32-bit integers; `Math.imul` drops fractions, so callers pass whole
  // numbers. `>>> 0` makes the result unsigned, and the division brings it to 0 or more but below
  // 1.
  let seed = Math.imul(x, 374_761_393) + Math.imul(y, 668_265_263);
  seed = Math.imul(seed ^ (seed >>> 13), 1_274_126_177);
  return ((seed ^ (seed >>> 16)) >>> 0) / 2 ** 32;
}

/**
 * Blends the grains of the four whole spots around a point. `ease` is flat at 0 and 1, so no
 * creases show along the grid.
 */
function cloud(x: number, y: number): number {
  const [left, top] = [Math.floor(x), Math.floor(y)];
  const ease = (t: number) => t * t * (3 - 2 * t);
  const [along, down] = [ease(x - left), ease(y - top)];
  const upper = grain(left, top) * (1 - along) + grain(left + 1, top) * along;
  const lower = grain(left, top + 1) * (1 - along) + grain(left + 1, top + 1) * along;
  return upper * (1 - down) + lower * down;
}

/** Clouds in four sizes, about 0.5. */
const roughness = (x: number, y: number) =>
  (cloud(x, y) * 8 + cloud(x * 2.1, y * 2.1) * 4 + cloud(x * 4.3, y * 4.3) * 2 + cloud(x * 9, y * 9)) / 15;

const plaster = (x: number, y: number, tone: Rgb) =>
  lit(tone, 0.82 + roughness(x * 1.5, y * 1.5) * 0.25 + roughness(x * 30, y * 30) * 0.1);

/** How deep a spot lies in a ragged line around `at`. */
const crackAt = (offset: number, along: number, width: number) => {
  const drift = (cloud(along * 2.2, 7) - 0.5) * 0.9 + (cloud(along * 9, 3) - 0.5) * 0.16;
  // 1 in the core and 0 outside. Dividing by 0.5 to 1.5 makes the line thinner or thicker along
  // its way.
  return 1 - step(width * 0.4, width, Math.abs(offset - drift) / (0.5 + cloud(along * 5, 1)));
};

const WALL: Rgb = [214, 205, 188];
const CONCRETE: Rgb = [158, 156, 150];
const DARK: Rgb = [52, 47, 42];
const RUST: Rgb = [134, 74, 40];
const STEEL: Rgb = [196, 202, 206];

/** A floor or a ceiling in perspective: `away` grows towards the horizon at `horizon`. */
const plane = (x: number, y: number, horizon: number) => {
  // A spot 0.5 from the horizon gives 2. The lower bound of 0.05 caps the result at 20 and
  // prevents a division by zero on the horizon.
  const away = 1 / Math.max(0.05, Math.abs(y - horizon));
  return { across: (x - WIDE / 2) * away, away };
};

const SCENES = {
  crack(x, y) {
    if (y > 2.62) return lit(plaster(x, y * 3, [120, 104, 88]), y < 2.68 ? 0.55 : 0.9);
    const wall = plaster(x, y, WALL);
    // Below 1.2 a second crack runs off to the right, 0.6 for each unit down; `y + 9` takes
    // another stretch of the noise, so that it bends differently.
    const depth = Math.max(crackAt(x - 2.1, y, 0.035), y > 1.2 ? crackAt(x - 2.1 - (y - 1.2) * 0.6, y + 9, 0.02) : 0);
    return mix(wall, DARK, depth * 0.9);
  },
  bricks(x, y) {
    const row = Math.floor(y / 0.26);
    const at = x / 0.62 + (row % 2) / 2;
    const brick = grain(Math.floor(at), row);
    const [fromSide, fromTop] = [Math.abs((at % 1) - 0.5) * 0.62, Math.abs(((y / 0.26) % 1) - 0.5) * 0.26];
    const joint = Math.max(step(0.28, 0.3, fromSide), step(0.1, 0.115, fromTop));
    const face = lit(mix([168, 88, 62], [138, 66, 50], brick), 0.75 + roughness(x * 14, y * 14) * 0.5);
    // One brick is missing: column 3 of row 5, which with the half-brick shift of odd rows lies at
    // x 1.55 to 2.17 and y 1.3 to 1.56.
    const isOut = Math.floor(at) === 3 && row === 5;
    return mix(isOut ? lit(DARK, 0.6 + roughness(x * 9, y * 9) * 0.5) : face, plaster(x, y, [186, 180, 168]), joint);
  },
  rebar(x, y) {
    const slab = plaster(x, y, CONCRETE);
    const toEdge = Math.hypot((x - 2.05) / 1.35, (y - 1.55) / 0.85) + (roughness(x * 3, y * 3) - 0.5) * 0.7;
    if (toEdge > 1) return lit(slab, toEdge < 1.05 ? 0.7 : 1);
    const fromBar = (at: number) => Math.abs(((((at + 0.2) % 0.62) + 0.62) % 0.62) - 0.31);
    const bar = Math.min(fromBar(x + y * 0.05), fromBar(y * 0.98));
    // 1 on the axis of a bar and 0 at its edge, 0.055 away, which shades it as a rod. Below 0 the
    // spot shows the hollow behind the bars.
    const round = 1 - (bar / 0.055) ** 2;
    if (round > 0) return lit(mix(RUST, [92, 50, 32], roughness(x * 12, y * 12)), 0.5 + round * 0.8);
    return lit(slab, 0.42 + roughness(x * 8, y * 8) * 0.3);
  },
  tiles(x, y) {
    const { across, away } = plane(x, y, -0.6);
    const [column, row] = [across / 0.34, away / 0.12];
    // `across` is negative left of the middle, where `%` gives a negative rest, hence the added 1;
    // `away` is positive, so rows do without it.
    const joint = Math.max(Math.abs((((column % 1) + 1) % 1) - 0.5), Math.abs((row % 1) - 0.5));
    const shade = 0.9 + grain(Math.floor(column), Math.floor(row)) * 0.1 - away * 0.12 + roughness(x * 2, y * 2) * 0.1;
    const tile = lit([206, 200, 190], shade);
    const chip = Math.hypot(x - 2.3, (y - 1.75) * 1.6) + (roughness(x * 7, y * 7) - 0.5) * 0.5;
    if (chip < 0.3) return lit(plaster(x, y, [146, 118, 92]), chip < 0.26 ? 0.8 : 0.5);
    return mix(tile, [120, 116, 110], step(0.475, 0.49, joint));
  },
  beacons(x, y) {
    const horizon = 0.85;
    if (y < horizon) return lit(plaster(x, y, [190, 186, 178]), y > horizon - 0.03 ? 0.6 : 0.95);
    // Setting the horizon 0.25 above the foot of the wall keeps `away` at 4 or less, so the rails
    // don't run together there.
    const { across, away } = plane(x, y, horizon - 0.25);
    const rail = Math.abs(((((across / 1.1) % 1) + 1) % 1) - 0.5);
    const floor = lit(plaster(across * 2, away * 4, CONCRETE), 1.05 - away * 0.12);
    return mix(lit(STEEL, 0.75 + rail * 8), floor, step(0.022, 0.03, rail));
  },
  tray(x, y) {
    // The horizon lies below the picture, even after the largest shift, so everything here is seen
    // as ceiling.
    const { across, away } = plane(x, y, 3.4);
    const ceiling = lit(plaster(across, away * 3, [176, 178, 180]), 1.1 - away * 0.25);
    const isDuct = y > 0.9 && y < 1.75;
    if (isDuct) {
      const seam = Math.abs(((((x / 0.9) % 1) + 1) % 1) - 0.5);
      return lit(STEEL, (seam < 0.015 ? 0.55 : 0.95) - Math.abs(y - 1.2) * 0.6 + roughness(x * 3, y) * 0.1);
    }
    const rung = Math.abs(across + 0.3);
    if (rung < 0.28) {
      const isSide = rung > 0.25;
      const cable = Math.abs(((((across * 16) % 1) + 1) % 1) - 0.5);
      return isSide ? lit(STEEL, 0.8) : lit(mix([44, 48, 56], [196, 92, 40], Number(cable < 0.1)), 0.6 + cable);
    }
    return ceiling;
  },
  door(x, y) {
    const [left, right, top] = [1.1, 2.75, 0.35];
    const isFrame = x > left - 0.14 && x < right + 0.14 && y > top - 0.14;
    // The tests go from the outside in: wall, frame, gap, handle, leaf. Each relies on the ones
    // before it having returned.
    if (!isFrame) return plaster(x, y, WALL);
    if (x < left || x > right || y < top) return lit([226, 222, 214], 0.85 + roughness(x * 2, y * 20) * 0.1);
    // The gap widens towards the floor.
    if (x > right - 0.03 - y * 0.03 || y > 2.86) return lit(DARK, 0.6);
    if (Math.hypot(x - 2.5, y - 1.7) < 0.05) return lit(STEEL, 1.1 - (y - 1.65) * 4);
    return lit([142, 104, 70], 0.8 + roughness(x * 26, y * 1.6) * 0.4);
  },
} satisfies Record<string, Scene>;

export type SitePicture = keyof typeof SCENES;

export const sitePictures = Object.keys(SCENES) as SitePicture[];

/** In a row. Larger pictures repeat them: each takes microseconds, and the server would stand still for seconds. */
const MOST_POINTS = 1000;

/** After so many, the server answers others before it draws on: a picture takes some tenths of a second. */
const ROWS_AT_ONCE = 16;

/** Draws a finding on a building site, as if taken with a phone. Pictures of one name differ by `take`. */
export async function drawSitePicture(name: SitePicture, width = 960, take = 0): Promise<Uint8Array<ArrayBuffer>> {
  const height = Math.round((width * HIGH) / WIDE);
  const pixels = new Uint8Array(width * height * 3);
  const scene: Scene = SCENES[name];
  // `take` moves the view by up to 0.3 and 0.2 and sets the light between 0.9 and 1.05, so scenes
  // also get spots a little beyond 4 and 3.
  const [shiftX, shiftY, light] = [grain(take, 1) * 0.3, grain(take, 2) * 0.2, 0.9 + grain(take, 3) * 0.15];
  // 1 up to a width of 1000; a width of 2400 gives 3, so only every third column of every third
  // row is calculated.
  const cell = Math.ceil(width / MOST_POINTS);
  for (let row = 0; row < height; row++) {
    if (row % ROWS_AT_ONCE === 0) await setImmediate();
    const start = row * width * 3;
    // Repeats the row above, which is already complete because rows are filled from the top.
    if (row % cell) {
      pixels.copyWithin(start, start - width * 3, start);
      continue;
    }
    for (let column = 0; column < width; column++) {
      if (column % cell) {
        pixels.copyWithin(start + column * 3, start + (column - 1) * 3, start + column * 3);
        continue;
      }
      const [x, y] = [(column / width) * WIDE, (row / height) * HIGH];
      // Uses the unshifted spot, so the brightest place stays left of and above the middle of the
      // frame, whatever the take.
      const corner = Math.hypot(x / WIDE - 0.45, y / HIGH - 0.4);
      const color = lit(scene(x + shiftX, y + shiftY), light * (1.12 - corner * corner * 0.9));
      // Whole steps of 4 compress to a third, and no eye sees them.
      for (const [channel, value] of color.entries())
        pixels[start + column * 3 + channel] = Math.min(255, Math.round(value / 4) * 4);
    }
  }
  return encodePng(width, height, pixels);
}
