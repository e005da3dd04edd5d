import type { Point } from '~/drawing-core/parts/FigureData';
import { Draft, type Language } from './Draft.ts';
import { building } from './drawings/building.ts';
import { drawDoorList } from './drawings/drawDoorList.ts';
import { drawFacade } from './drawings/drawFacade.ts';
import { drawFloor } from './drawings/drawFloor.ts';
import { drawFrame } from './drawings/drawFrame.ts';
import { drawSite } from './drawings/drawSite.ts';
import { drawSlab } from './drawings/drawSlab.ts';
import { sheetKinds, SHEET_SIZE, type SheetKind } from './sheetKinds.ts';

const DRAWINGS: Readonly<Record<SheetKind, (draft: Draft) => void>> = {
  offices: (draft) => drawFloor(draft, { use: 'offices' }),
  flats: (draft) => drawFloor(draft, { use: 'flats', level: 3 }),
  model: (draft) => drawFloor(draft, { use: 'offices', hasDevices: true }),
  lighting: (draft) => drawFloor(draft, { use: 'offices', level: 3, isLit: true }),
  slab: drawSlab,
  facade: drawFacade,
  doors: drawDoorList,
  site: drawSite,
};

const languageOf = (title: string): Language => (/\p{Script=Cyrillic}/u.test(title) ? 'ru' : 'en');

/** Counts the rooms on both sides of the corridor. */
const ROOMS_PER_BAY = 3.1;
/** The paper of a large floor is about as oblong as a usual sheet. */
const BAYS_PER_WING = 7;
const LARGE_MM_PER_UNIT = 50;
const MARK_MM = 1500;

/** Two survey marks, whose colors nothing else has: journeys find the plan on the screen by them. */
function drawMarks(draft: Draft): void {
  const pen = draft.pen('frame');
  const marks = [
    [0.4, [255, 0, 255]],
    [0.6, [0, 255, 0]],
  ] as const;
  for (const [share, color] of marks) {
    const mark = pen.at(draft.width * share, draft.height * 0.45);
    mark.fill(-MARK_MM, -MARK_MM, 2 * MARK_MM, 2 * MARK_MM, [255, 255, 255]);
    mark.fill(-MARK_MM / 2, -MARK_MM / 2, MARK_MM, MARK_MM, color);
  }
}

function draftRooms(language: Language, rooms: number): Draft {
  const wings = Math.ceil(Math.sqrt(rooms / ROOMS_PER_BAY / BAYS_PER_WING));
  const bays = Math.max(2, Math.ceil(rooms / ROOMS_PER_BAY / wings));
  const [width, height] = [bays * building.BAY + 9375, wings * building.WING_STEP + 7000];
  const draft = new Draft(language, LARGE_MM_PER_UNIT, width, height, sheetKinds.offices.mmPerUnit);
  drawFloor(draft, { use: 'offices', bays, wings });
  drawMarks(draft);
  return draft;
}

function draftKind(language: Language, kind: SheetKind): Draft {
  const { mmPerUnit } = sheetKinds[kind];
  const draft = new Draft(language, mmPerUnit, SHEET_SIZE.width * mmPerUnit, SHEET_SIZE.height * mmPerUnit);
  DRAWINGS[kind](draft);
  return draft;
}

/**
 * A floor as a system for facility management exports it: each object has an id of its own beside the figure's, a group
 * and a place for its label, and the devices can be selected above the rooms.
 */
export function draftCafmFloor(title: string, level: number): Draft {
  const { mmPerUnit } = sheetKinds.model;
  const draft = new Draft(languageOf(title), mmPerUnit, SHEET_SIZE.width * mmPerUnit, SHEET_SIZE.height * mmPerUnit);
  drawFloor(draft, { use: 'offices', level, hasDevices: true });
  drawFrame(draft, title);
  // A disc in each room would hide the pins. One is left, which shows whether the objects are loaded.
  for (const { record } of draft.objects.filter(({ record: { type } }) => !type).slice(1)) delete record.parameters;
  for (const { group, record } of draft.objects) {
    const [start, , end] = record.components as readonly { point: Point }[];
    const middle = [start!.point.x + end!.point.x, start!.point.y + end!.point.y].map((sum) => sum / 2);
    Object.assign(record, { objId: record.id, group, labelPosition: middle.join('|') });
    record.type ||= 'Selectable Object';
  }
  return draft;
}

/** Draws a sheet of a kind, or a floor of about so many rooms. A room brings some 56 paths and 6 texts. */
export function draftSheet(content: SheetKind | number, title: string): Draft {
  const language = languageOf(title);
  const draft = typeof content === 'number' ? draftRooms(language, content) : draftKind(language, content);
  drawFrame(draft, title);
  return draft;
}
