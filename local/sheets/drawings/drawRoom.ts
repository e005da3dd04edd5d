import type { Words } from '../layers.ts';
import type { Pen } from '../Pen.ts';
import { building } from './building.ts';
import type { RoomKind } from './roomKinds.ts';

const { ROOM_DEPTH, OUTER_WALL } = building;
const PARTITION = 120;
const DOOR = { from: 450, width: 900 };
const HATCH_STEP = 150;
const DETECTOR = 400;
const GENERAL: Words = ['Общие', 'General'];
const FINISH: Words = ['Отделка', 'Finish'];
const FIRE: Words = ['Пожарная безопасность', 'Fire safety'];

export interface Room {
  kind: RoomKind;
  number: string;
  /** Shows lamps in place of the furniture. */
  isLit: boolean;
  /** Shows the fire detectors of the model. */
  hasDevices: boolean;
}

/** A piece of the outer wall, cut through. */
function drawOuterWall(pen: Pen, x: number, width: number): void {
  pen.on('masonry').fill(x, ROOM_DEPTH, width, OUTER_WALL);
  pen.on('walls').rect(x, ROOM_DEPTH, width, OUTER_WALL);
  for (let from = -OUTER_WALL + HATCH_STEP; from < width; from += HATCH_STEP) {
    const [start, end] = [Math.max(0, from), Math.min(width, from + OUTER_WALL)];
    pen.on('hatch').line([x + start, ROOM_DEPTH + start - from], [x + end, ROOM_DEPTH + end - from]);
  }
}

function drawWindow(pen: Pen, width: number): void {
  const pier = width > 3600 ? 1200 : 750;
  drawOuterWall(pen, 0, pier);
  drawOuterWall(pen, width - pier, pier);
  for (const y of [0, 200, 300, OUTER_WALL]) pen.line([pier, ROOM_DEPTH + y], [width - pier, ROOM_DEPTH + y]);
  pen.text(`${pen.draft.say(['ОК', 'W'])}-${width / 1200 - 1}`, [width / 2, ROOM_DEPTH + OUTER_WALL + 230], 220);
}

function drawDoor(pen: Pen, width: number): void {
  const { from } = DOOR;
  const to = from + DOOR.width;
  pen.on('walls').fill(0, -PARTITION / 2, from, PARTITION);
  pen.on('walls').fill(to, -PARTITION / 2, width - to, PARTITION);
  pen.rect(from, 0, 40, DOOR.width);
  pen.arc([from, DOOR.width], [to, DOOR.width], [to, 0]);
  pen.text(`${pen.draft.say(['Д', 'D'])}-${width / 1200 - 1}`, [(from + to) / 2, -330], 220);
}

function drawLamps(pen: Pen, width: number): void {
  const columns = Math.ceil(width / 2400);
  for (let column = 0; column < columns; column++) {
    const x = (width * (column + 0.5)) / columns;
    pen.dashed([x, 3900], [x, 5900], 300);
    for (const y of [3600, 5900]) {
      pen.rect(x - 300, y - 300, 600, 600);
      pen.line([x - 300, y - 300], [x + 300, y + 300], [x + 300, y - 300], [x - 300, y + 300]);
    }
  }
  pen.oval(DOOR.from + DOOR.width + 300, 260, 110);
}

/** Draws from the corner at the corridor, with y running towards the window. */
export function drawRoom(pen: Pen, { kind, number, isLit, hasDevices }: Room): void {
  const { draft } = pen;
  const { width } = kind;
  const name = draft.say(kind.name);
  const area = `${draft.decimal(((width - PARTITION) * (ROOM_DEPTH - PARTITION / 2)) / 1e6, 1)} ${draft.say(['м²', 'm²'])}`;
  pen.on('walls').fill(-PARTITION / 2, 0, PARTITION, ROOM_DEPTH);
  drawWindow(pen.on('windows'), width);
  drawDoor(pen.on('doors'), width);
  if (isLit) drawLamps(pen.on('lighting'), width);
  else kind.furnish(pen.on('furniture'), width, ROOM_DEPTH);

  const labels = pen.on('labels').at((width - 450) / 2, 0);
  labels.oval(0, 1500, 430, 230);
  labels.text(number, [0, 1500], 250);
  labels.text(name, [0, 2020], 300);
  labels.text(area, [0, 2420], 240);

  const property = (category: Words, title: Words, value: string) => ({
    category: draft.say(category),
    name: draft.say(title),
    value,
  });
  pen.on('walls').object(draft.say(['Помещения', 'Rooms']), [0, 0], width, ROOM_DEPTH, {
    id: `room-${number}`,
    type: 'Selectable Area',
    name: `${name} ${number}`,
    properties: [
      property(GENERAL, ['Номер', 'Number'], number),
      property(FINISH, ['Стены', 'Walls'], draft.say(['Окраска по штукатурке', 'Painted plaster'])),
      property(FINISH, ['Пол', 'Floor'], draft.say(['Керамогранит', 'Porcelain tiles'])),
      property(GENERAL, ['Площадь', 'Area'], area),
    ],
  });
  pen.on('doors').object(draft.say(['Двери', 'Doors']), [DOOR.from, 0], DOOR.width, DOOR.width, {
    id: `door-${number}`,
    type: 'Door',
    name: `${draft.say(['Дверь', 'Door'])} ${number}`,
    properties: [
      property(GENERAL, ['Ширина, мм', 'Width, mm'], String(DOOR.width)),
      property(FIRE, ['Предел огнестойкости', 'Fire rating'], 'EI 30'),
    ],
  });
  if (!hasDevices) return;
  const [x, y] = [width / 2 - DETECTOR / 2, ROOM_DEPTH * 0.6];
  pen.on('lighting').object(draft.say(['Датчики', 'Detectors']), [x, y], DETECTOR, DETECTOR, {
    id: `detector-${number}`,
    // An object without a type is a point.
    type: '',
    name: `${draft.say(['Пожарный извещатель', 'Smoke detector'])} ${number}`,
    parameters: { filled: true },
    properties: [property(FIRE, ['Шлейф', 'Loop'], `${number[0]}.${Number(number.slice(1)) % 4 || 4}`)],
  });
}
