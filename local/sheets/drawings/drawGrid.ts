import type { Pen, Spot } from '../Pen.ts';
import { building } from './building.ts';
import { drawChain } from './drawChain.ts';

const { BAY, ROOM_DEPTH, CORRIDOR, DEPTH } = building;
const BUBBLE = 420;
const REACH = 3300;
const DASH = 1200;

/** The axes of a wing with their names, and the dimensions between them. Gives the places where they cross. */
export function drawGrid(wing: Pen, bays: number): Spot[] {
  const pen = wing.on('axes');
  const width = bays * BAY;
  const columns = Array.from({ length: bays + 1 }, (_, index) => index * BAY);
  const rows = [0, ROOM_DEPTH, ROOM_DEPTH + CORRIDOR, DEPTH];
  const letters = pen.draft.say(['ГВБА', 'DCBA']);
  const name = (text: string, spot: Spot) => {
    pen.oval(...spot, BUBBLE);
    pen.on('labels').text(text, spot, BUBBLE);
  };
  for (const [index, x] of columns.entries()) {
    pen.dashed([x, DEPTH + REACH], [x, -1200], DASH);
    name(String(index + 1), [x, DEPTH + REACH + BUBBLE]);
  }
  for (const [index, y] of rows.entries()) {
    pen.dashed([-REACH + 600, y], [width + 1200, y], DASH);
    name(letters[index]!, [-REACH + 600 - BUBBLE, y]);
  }
  drawChain(pen, columns, DEPTH + 2000);
  drawChain(pen, [0, width], DEPTH + 2800);
  drawChain(pen, rows, -1400, true);
  drawChain(pen, [0, DEPTH], -2200, true);
  return columns.flatMap((x) => rows.map((y): Spot => [x, y]));
}
