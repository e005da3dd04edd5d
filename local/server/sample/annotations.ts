import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';
import { sheets } from './places.ts';

type Spot = readonly [x: number, y: number];

const [, orlova, , clarke] = users.map(({ id }) => id);
const RED = '#d32f2f';
const BLUE = '#1976d2';

const { typicalFloor } = sheets;

/** A remark on the residential floor, in the units of its drawing. */
function draw(name: string, owner: string | undefined, color: string, spots: readonly Spot[], more = {}): Item {
  const id = idOf(`annotation ${name} ${spots.join()}`);
  const points = spots.map(([x, y]) => ({ x, y }));
  const styles = { fillStyle: color, strokeStyle: color, lineWidth: 2 };
  return {
    id,
    type: 'annotation',
    ancestry: entityPath(typicalFloor),
    sheetId: typicalFloor.id,
    owner,
    createdDate: Date.UTC(2024, 3, 2, 8, 15),
    content: { id, name, type: 'annotation', points, styles, ...more },
  };
}

const write = (text: string, owner: string | undefined, color: string, [x, y]: Spot): Item =>
  draw('anno-text', owner, color, [[x, y]], {
    text,
    position: { x, y },
    font: { name: 'Arial', size: 30, color },
  });

/** One of each kind that the tools can draw. */
export const annotations: Item[] = [
  draw('anno-cloud', orlova, RED, [
    [1120, 330],
    [1420, 560],
  ]),
  draw('anno-arrow', orlova, RED, [
    [1560, 260],
    [1440, 350],
  ]),
  write('Перенести перегородку на 200 мм', orlova, RED, [1570, 240]),
  draw('anno-box', clarke, BLUE, [
    [560, 980],
    [760, 1240],
  ]),
  draw('anno-cross', clarke, BLUE, [
    [610, 1040],
    [710, 1180],
  ]),
  draw('anno-circle', clarke, BLUE, [
    [2100, 1080],
    [2180, 1080],
  ]),
  draw('anno-line', orlova, RED, [
    [900, 800],
    [1500, 800],
  ]),
  draw('anno-pen', clarke, BLUE, [
    [1700, 1000],
    [1720, 980],
    [1745, 1010],
    [1770, 975],
    [1800, 1005],
    [1830, 970],
    [1860, 1000],
  ]),
  draw('anno-mea-line', orlova, RED, [
    [560, 1420],
    [1360, 1420],
  ]),
  draw('anno-mea-box', clarke, BLUE, [
    [2250, 330],
    [2550, 560],
  ]),
];
