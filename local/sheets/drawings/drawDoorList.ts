import type { Draft } from '../Draft.ts';
import type { Words } from '../layers.ts';
import { drawChain } from './drawChain.ts';

const ROW = 3900;
const HEAD = 1200;

const COLUMNS: readonly [title: Words, width: number][] = [
  [['Марка', 'Mark'], 3600],
  [['Эскиз', 'Elevation'], 7000],
  [['Наименование', 'Description'], 20_000],
  [['Проём, мм', 'Opening, mm'], 6000],
  [['Кол-во', 'Count'], 3600],
];

const DOORS: readonly [name: Words, width: number, count: number][] = [
  [['Дверь глухая, влагостойкая', 'Solid door, moisture resistant'], 900, 8],
  [['Дверь глухая, шпон', 'Solid door, veneered'], 900, 8],
  [['Дверь противопожарная EI 60', 'Fire door, EI 60'], 1100, 2],
  [['Дверь остеклённая', 'Glazed door'], 900, 4],
  [['Дверь входная, утеплённая', 'Entrance door, insulated'], 1500, 2],
];

/** A table of doors with a sketch of each. */
export function drawDoorList(draft: Draft): void {
  let pen = draft.pen('labels').at(3200, 2400);
  const tableWidth = COLUMNS.reduce((sum, [, width]) => sum + width, 0);
  for (const height of [HEAD, HEAD + DOORS.length * ROW]) pen.heavyRect(0, 0, tableWidth, height);
  const drawRow = (cells: readonly string[], height: number) => {
    let x = 0;
    for (const [index, [, width]] of COLUMNS.entries()) {
      pen.rect(x, 0, width, height);
      if (cells[index]) pen.text(cells[index], [x + width / 2, height / 2], 520);
      x += width;
    }
    pen = pen.at(0, height);
  };
  drawRow(
    COLUMNS.map(([title]) => draft.say(title)),
    HEAD,
  );
  for (const [index, [name, width, count]] of DOORS.entries()) {
    const sketch = pen.on('doors').at(7100 - width / 2, 600);
    sketch.heavyRect(0, 0, width, 2100);
    sketch.rect(60, 60, width - 120, 2040);
    sketch.line([60, 60], [width - 60, 1080], [60, 2100]);
    drawChain(sketch, [0, width], 2750);
    drawChain(sketch, [0, 2100], -500, true);
    drawRow([`${draft.say(['Д', 'D'])}-${index + 1}`, '', draft.say(name), `${width} × 2100`, String(count)], ROW);
  }
}
