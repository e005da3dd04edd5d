/*
 * Builds a made-up floor plan as plain figure data, with as many rooms as asked for. Small helpers
 * turn points into paths and boxes, drawRoom composes a room from them, and floorPlan lays the
 * rooms out in a grid, then adds axes and survey marks. Nothing is random, so the same number of
 * rooms gives the same figures.
 */
import type { PathComponent, PathFigureData, Point, TextFigureData } from '~/drawing-core/parts/FigureData';

type Figure = PathFigureData | TextFigureData;
type Color = readonly [number, number, number];

const WALL: Color = [38, 50, 56];
const HATCH: Color = [176, 190, 197];
const DOOR: Color = [2, 119, 189];
const FURNITURE: Color = [120, 100, 80];
const AXIS: Color = [198, 40, 40];

const PAPER: Color = [255, 255, 255];

/**
 * The step of the grid, not the size of a room: with the gap taken off, a room is 114 wide and
 * high.
 */
const ROOM = 120;
const GAP = 6;
const HATCH_STEP = 6;

const NAMES = ['Кабинет', 'Office', 'Склад', 'Storage', 'Коридор', 'Hall', 'Санузел', 'Kitchen'];

const line = (points: readonly Point[]): PathComponent[] =>
  points.map((point, index) => ({ type: index ? 'LINE_TO' : 'MOVE_TO', point }));

const path = (color: Color, components: PathComponent[], filled = false): PathFigureData => ({
  components,
  parameters: { color, filled },
});

function box(color: Color, x: number, y: number, w: number, h: number, filled = false): PathFigureData {
  // The first corner is repeated at the end, as the outline is closed by a line of its own.
  const corners = [
    { x, y },
    { x: x + w, y },
    { x: x + w, y: y + h },
    { x, y: y + h },
    { x, y },
  ];
  return path(color, line(corners), filled);
}

function drawRoom(x: number, y: number, number: number): Figure[] {
  const size = ROOM - GAP;
  // 114 / 6 gives 19 strokes, at offsets 0 to 108. The last one ends at 112, still inside the
  // room.
  const hatches = Array.from({ length: Math.floor(size / HATCH_STEP) }, (_, step) => {
    const offset = step * HATCH_STEP;
    return path(
      HATCH,
      line([
        { x: x + offset, y: y + size },
        { x: x + offset + 4, y: y + size - 8 },
      ]),
    );
  });
  // Two rows of three: desk 4 has column 1 and row 1, so it stands at x + 44, y + 76.
  const desks = Array.from({ length: 6 }, (_, desk) =>
    box(FURNITURE, x + 12 + (desk % 3) * 32, y + 52 + Math.floor(desk / 3) * 24, 24, 14),
  );
  const arc: PathComponent[] = [
    { type: 'MOVE_TO', point: { x: x + 40, y } },
    { type: 'LINE_TO', point: { x: x + 40, y: y + 20 } },
    {
      type: 'CURVE_TO',
      points: [
        { x: x + 60, y: y + 20 },
        { x: x + 60, y },
      ],
    },
  ];
  const label = (text: string, dy: number, fontSize: number): TextFigureData => ({
    position: { x: x + size / 2, y: y + dy },
    text,
    font: { name: 'Arial', size: fontSize, color: WALL },
    align: 'center',
    baseline: 'middle',
  });
  // 19 hatches, 3 walls, a door, 6 desks and 2 labels make 31 figures.
  return [
    ...hatches,
    box(WALL, x, y, size, 3, true),
    box(WALL, x, y, 3, size, true),
    box(WALL, x, y, size, size),
    path(DOOR, arc),
    ...desks,
    label(`${NAMES[number % NAMES.length]} ${number}`, 32, 9),
    label(`${(12 + (number % 17) * 1.5).toFixed(1)} m²`, 42, 6),
  ];
}

/** Two survey marks, 1000 units apart, whose colors nothing else has. */
export const surveyMarks = [
  { x: 2000, y: 2000, color: [255, 0, 255] },
  { x: 3000, y: 2000, color: [0, 255, 0] },
] as const;

const MARK = 48;

/** A floor with so many rooms, each of some 30 figures, its axes and the marks. */
export function floorPlan(rooms: number): Figure[] {
  // The factor makes the grid wider than high. For 100 rooms, the root of 160 rounds up to 13
  // columns, which gives 8 rows with 9 rooms in the last.
  const columns = Math.ceil(Math.sqrt(rooms * 1.6));
  const rows = Math.ceil(rooms / columns);
  const axes = Array.from({ length: columns + 1 }, (_, column) => {
    // The middle of the gap between columns: axis 1 is at 117, between the room ending at 114 and
    // the one starting at 120.
    const x = column * ROOM - GAP / 2;
    return path(
      AXIS,
      line([
        { x, y: -60 },
        { x, y: rows * ROOM + 20 },
      ]),
    );
  });
  const drawn = Array.from({ length: rooms }, (_, room) =>
    drawRoom((room % columns) * ROOM, Math.floor(room / columns) * ROOM, room + 101),
  );
  // The marks come after the rooms, and paper before color, so that figures painted in this order
  // leave a clear border of 24 around each colored square.
  const marks = surveyMarks.flatMap(({ x, y, color }) => [
    box(PAPER, x - MARK, y - MARK, 2 * MARK, 2 * MARK, true),
    box(color, x - MARK / 2, y - MARK / 2, MARK, MARK, true),
  ]);
  return [...axes, ...drawn.flat(), ...marks];
}
