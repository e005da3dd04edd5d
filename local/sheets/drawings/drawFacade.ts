import type { Draft } from '../Draft.ts';
import { drawChain } from './drawChain.ts';

const [BAYS, BAY] = [11, 3300];
const [STOREYS, STOREY] = [6, 3000];
const PLASTER = [250, 246, 238];
const GLASS = [225, 240, 250];

/** The front of a house, with its levels. */
export function drawFacade(draft: Draft): void {
  const pen = draft.pen('walls').at(4200, 21_500, -1);
  const [width, height] = [BAYS * BAY, STOREYS * STOREY];
  pen.on('ground').fill(0, 0, width, height + 900, PLASTER);
  pen.heavyRect(0, 0, width, height + 900);
  pen.fill(-150, height + 900, width + 300, 120);
  pen.fill(-1500, -80, width + 3000, 80);
  for (let y = 150; y < STOREY; y += 150) pen.on('axes').line([0, y], [width, y]);
  for (let storey = 0; storey <= STOREYS; storey++) {
    const [x, y] = [width + 700, storey * STOREY];
    pen.on('hatch').line([0, y], [width, y]);
    pen
      .on('dimensions')
      .line([x, y], [x - 150, y + 200], [x + 150, y + 200], [x, y], [x, y + 400], [x + 1500, y + 400]);
    pen.on('dimensions').text(`${y ? '+' : ''}${draft.decimal(y / 1000, 3)}`, [x + 800, y + 620], 300);
  }
  for (let index = 0; index < BAYS * STOREYS; index++) {
    const isEntrance = index < BAYS && index % 3 === 2;
    const [sill, h] = isEntrance ? [0, 2400] : [850, 1550];
    const frame = pen.on('windows').at((index % BAYS) * BAY + 750, Math.floor(index / BAYS) * STOREY + sill);
    frame.fill(0, 0, 1800, h, GLASS);
    frame.heavyRect(0, 0, 1800, h);
    for (const x of [70, 935]) frame.rect(x, 70, 795, h - 140);
    frame.line([935, 70], [1730, h / 2], [935, h - 70]);
  }
  const axes = pen.on('axes').at(0, 0, -1);
  const places = Array.from({ length: BAYS + 1 }, (_, index) => index * BAY);
  drawChain(axes, places, 1100);
  for (const [index, x] of places.entries()) {
    axes.dashed([x, 100], [x, 1800], 600);
    axes.oval(x, 2220, 420);
    axes.on('labels').text(String(index + 1), [x, 2220], 420);
  }
}
