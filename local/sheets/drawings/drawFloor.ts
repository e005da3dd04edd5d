import type { Draft } from '../Draft.ts';
import type { Pen } from '../Pen.ts';
import { building } from './building.ts';
import { drawChain } from './drawChain.ts';
import { drawGrid } from './drawGrid.ts';
import { drawRoom } from './drawRoom.ts';
import { roomKinds } from './roomKinds.ts';

const { BAY, ROOM_DEPTH, CORRIDOR, DEPTH, OUTER_WALL, LEFT, TOP, WING_STEP } = building;
const { office, openSpace, meeting, kitchen, toilets, store, stairs, bedroom, living } = roomKinds;
const COLUMN = 400;

/** What fills one bay after the other. */
const USES = {
  offices: [
    [stairs, store],
    [openSpace],
    [office, toilets],
    [meeting],
    [store, office],
    [kitchen, toilets],
    [openSpace],
  ],
  flats: [
    [stairs, store],
    [living],
    [bedroom, toilets],
    [kitchen, store],
    [toilets, bedroom],
    [living],
    [store, kitchen],
  ],
};

export interface Floor {
  use: keyof typeof USES;
  /** Begins the numbers of the rooms. */
  level?: number;
  bays?: number;
  wings?: number;
  isLit?: boolean;
  hasDevices?: boolean;
}

function drawEndWalls(wing: Pen, width: number): void {
  for (const x of [-OUTER_WALL, width]) {
    wing.on('masonry').fill(x, -OUTER_WALL, OUTER_WALL, DEPTH + 2 * OUTER_WALL);
    wing.rect(x, -OUTER_WALL, OUTER_WALL, DEPTH + 2 * OUTER_WALL);
    for (let y = -OUTER_WALL; y <= DEPTH; y += 150) wing.on('hatch').line([x, y], [x + OUTER_WALL, y + OUTER_WALL]);
  }
}

/** A floor of any size: walls, doors, windows, furniture, axes, dimensions, and the rooms as objects. */
export function drawFloor(
  draft: Draft,
  { use, level = 1, bays = 6, wings = 1, isLit = false, hasDevices = false }: Floor,
): void {
  const pattern = USES[use];
  let count = 0;

  /** Gives where the rooms begin and end. */
  function drawRow(row: Pen, shift: number): number[] {
    const edges = [0];
    for (const kind of Array.from({ length: bays }, (_, bay) => pattern[(bay + shift) % pattern.length]!).flat()) {
      const number = `${level}${String(++count).padStart(2, '0')}`;
      drawRoom(row.at(edges.at(-1)!, 0), { kind, isLit, hasDevices, number });
      edges.push(edges.at(-1)! + kind.width);
    }
    return edges;
  }

  for (let index = 0; index < wings; index++) {
    const wing = draft.pen('walls').at(LEFT, TOP + index * WING_STEP);
    for (const [x, y] of drawGrid(wing, bays)) wing.fill(x - COLUMN / 2, y - COLUMN / 2, COLUMN, COLUMN);
    drawEndWalls(wing, bays * BAY);
    drawRow(wing.at(0, ROOM_DEPTH, -1), index);
    drawChain(wing, drawRow(wing.at(0, ROOM_DEPTH + CORRIDOR), index + 2), DEPTH + 1400);
    wing.on('labels').text(draft.say(['Коридор', 'Corridor']), [(Math.floor(bays / 2) - 0.5) * BAY, DEPTH / 2], 320);
  }
}
