import type { Draft } from '../Draft.ts';
import { building } from './building.ts';
import { drawChain } from './drawChain.ts';
import { drawGrid } from './drawGrid.ts';

const { BAY, ROOM_DEPTH, CORRIDOR, DEPTH, LEFT, TOP } = building;
const BAYS = 6;
const CONCRETE = [236, 239, 241];

/** The formwork of a floor slab: columns, the beams below it and its openings. */
export function drawSlab(draft: Draft): void {
  const pen = draft.pen('walls').at(LEFT, TOP);
  const [width, labels] = [BAYS * BAY, pen.on('labels')];
  pen.on('ground').fill(-300, -300, width + 600, DEPTH + 600, CONCRETE);
  pen.heavyRect(-300, -300, width + 600, DEPTH + 600);
  for (const [x, y] of drawGrid(pen, BAYS)) {
    pen.fill(x - 200, y - 200, 400, 400);
    if (x === width) continue;
    for (const side of [-150, 150]) pen.on('stairs').dashed([x + 200, y + side], [x + BAY - 200, y + side], 400);
    labels.text(draft.say(['К-1', 'C-1']), [x + 700, y + (y === DEPTH ? -500 : 500)], 260);
  }
  for (let bay = 0; bay < BAYS; bay++) {
    const [x, y] = [bay * BAY + 2400, bay % 2 ? ROOM_DEPTH + CORRIDOR + 1500 : 2000];
    const [w, h] = bay ? [900, 1200] : [3000, 4200];
    pen.on('hatch').fill(x, y, w, h, [255, 255, 255]);
    pen.heavyRect(x, y, w, h);
    pen.line([x, y + h], [x + w * 0.2, y + h * 0.2], [x + w, y]);
    drawChain(pen, [x, x + w], y - 500);
    drawChain(pen, [y, y + h], x - 500, true);
    labels.rect(bay * BAY + 2300, DEPTH / 2 - 250, 1400, 500);
    labels.text(`+${draft.decimal(3, 3)}`, [bay * BAY + 3000, DEPTH / 2], 300);
  }
}
