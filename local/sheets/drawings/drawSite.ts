import type { Draft } from '../Draft.ts';
import { drawChain } from './drawChain.ts';

const LAWN = [236, 245, 232];
const ROAD = [222, 222, 222];
const WATER = [200, 226, 245];
const ROOF = [207, 216, 220];
const CROWN = [200, 225, 190];

/** Houses, roads and trees on a river bank, at 100 mm to a unit. */
export function drawSite(draft: Draft): void {
  const pen = draft.pen('ground').at(16_000, 10_000);
  const labels = pen.on('labels');
  pen.fill(0, 0, 276_000, 22_000, WATER);
  pen.fill(0, 22_000, 276_000, 128_000, LAWN);
  pen.fill(0, 132_000, 276_000, 12_000, ROAD);
  pen.fill(172_000, 30_000, 7000, 102_000, ROAD);
  pen.fill(8000, 96_000, 164_000, 17_000, ROAD);
  pen.on('hatch').dashed([0, 138_000], [276_000, 138_000], 6000);
  for (let x = 12_000; x < 168_000; x += 2500) pen.on('hatch').rect(x, 107_500, 2500, 5500);
  pen.on('axes').rect(4000, 26_000, 268_000, 103_000);
  labels.text(draft.say(['река', 'river']), [138_000, 11_000], 3000);
  labels.text(draft.say(['Набережная ул.', 'Quayside Road']), [138_000, 135_000], 3000);

  const houses = [
    [75_000, 38_000, 90_000, 50_000],
    [190_000, 38_000, 72_000, 17_000],
    [190_000, 78_000, 72_000, 17_000],
  ] as const;
  for (const [index, [x, y, w, h]] of houses.entries()) {
    pen.on('hatch').fill(x, y, w, h, ROOF);
    pen.on('walls').heavyRect(x, y, w, h);
    pen.on('walls').rect(x + 900, y + 900, w - 1800, h - 1800);
    labels.text(`${draft.say(['Корпус', 'Building'])} ${index + 1}`, [x + w / 2, y + h / 2], 3600);
    pen.on('walls').object(draft.say(['Здания', 'Buildings']), [x, y], w, h, {
      id: `building-${index + 1}`,
      type: 'Selectable Area',
      name: `${draft.say(['Корпус', 'Building'])} ${index + 1}`,
    });
    drawChain(pen, [x, x + w], y + h + 5000);
  }

  const tree = (x: number, y: number) => {
    pen.oval(x, y, 2600, 2600, CROWN);
    pen.oval(x, y, 2600);
    pen.oval(x, y, 300);
  };
  for (let x = 12_000; x < 270_000; x += 9800) tree(x, 122_000);
  for (let index = 0; index < 30; index++)
    tree(14_000 + (index % 6) * 9500 + (index % 4) * 900, 36_000 + Math.floor(index / 6) * 12_000);
}
