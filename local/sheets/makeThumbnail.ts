import type { PathFigureData, Point } from '~/drawing-core/parts/FigureData';
import type { Draft } from './Draft.ts';
import { encodePng } from './encodePng.ts';
import { type Color, type Layer, layers } from './layers.ts';

const WIDTH_PX = 480;
/** Lines are thinner than a pixel of so small a picture. */
const INK = 0.55;

/** A preview of the sheet as a PNG: its paths without the texts, curves as straight lines, fillings as boxes. */
export function makeThumbnail(draft: Draft): Uint8Array<ArrayBuffer> {
  const zoom = ((WIDTH_PX - 1) * draft.mmPerUnit) / draft.width;
  const height = Math.round(((WIDTH_PX - 1) * draft.height) / draft.width) + 1;
  const pixels = new Uint8Array(WIDTH_PX * height * 3).fill(255);

  function paint(x: number, y: number, color: Color, share: number): void {
    const at = (Math.round(y) * WIDTH_PX + Math.round(x)) * 3;
    for (const [channel, value] of color.entries()) pixels[at + channel]! += (value - pixels[at + channel]!) * share;
  }

  function stroke(from: Point, to: Point, color: Color): void {
    const length = Math.max(Math.abs(to.x - from.x), Math.abs(to.y - from.y));
    for (let step = 0; step < length; step++) {
      const along = (axis: 'x' | 'y') => from[axis] + ((to[axis] - from[axis]) * step) / length;
      paint(along('x'), along('y'), color, INK * Math.min(1, length));
    }
  }

  function fill(points: readonly Point[], color: Color): void {
    const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
    for (let y = Math.min(...ys); y <= Math.max(...ys); y++) {
      for (let x = Math.min(...xs); x <= Math.max(...xs); x++) paint(x, y, color, 1);
    }
  }

  function draw({ components, parameters }: PathFigureData): void {
    const color = parameters!.color as Color;
    const points = components
      .map((component) => ('point' in component ? component.point : component.points.at(-1)!))
      .map(({ x, y }) => ({ x: x * zoom, y: y * zoom }));
    if (parameters!.filled) return fill(points, color);
    for (const [index, { type }] of components.entries()) {
      if (type !== 'MOVE_TO') stroke(points[index - 1]!, points[index]!, color);
    }
  }

  for (const layer of Object.keys(layers) as Layer[]) {
    for (const figure of draft.figures.get(layer) ?? []) if ('components' in figure) draw(figure);
  }
  return encodePng(WIDTH_PX, height, pixels);
}
