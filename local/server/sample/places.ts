import { SHEET_SIZE, type SheetKind, sheetKinds } from '../../sheets/sheetKinds.ts';
import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { organizations, users } from './people.ts';

const DAY_MS = 86_400_000;
const created = { owner: users[1]!.id, createdDate: Date.UTC(2024, 2, 11, 6, 30) };

/** Makes a child of `parent`. Its id is derived from the parent and the name, so it is the same in every run. */
function place(type: string, parent: Item, name: string, fields: object = {}): Item {
  return { id: idOf(`${type} ${parent.id} ${name}`), type, ancestry: entityPath(parent), name, ...created, ...fields };
}

const riverside = place('project', organizations[0], 'ЖК «Речной»', {
  objectName: 'Жилой комплекс «Речной», 1-я очередь',
  objectShortName: 'ЖК «Речной»',
  objectAddress: 'г. Приозёрск, Набережная ул., 40',
  reportCity: 'Приозёрск',
  code: 'RV-[CODE]',
  startDate: Date.UTC(2024, 2, 1),
  endDate: Date.UTC(2027, 5, 30),
  notifyTime: 8 * 3_600_000,
  startDayOfWeek: 1,
  attributes: { gencontractor: 'СтройГрад', status: 'buildStage', contract: 'directContract' },
});
const synchronised = { pushedDate: Date.now() - 5 * DAY_MS };
const house1 = place('project', riverside, 'Корпус 1', synchronised);
const house2 = place('project', riverside, 'Корпус 2', synchronised);
const sectionA = place('project', house1, 'Секция А');
const sectionB = place('project', house1, 'Секция Б');
/** More works than a list shows at once. */
const house2Works = [
  ...Array.from({ length: 24 }, (_, floor) =>
    place('project', house2, `Этаж ${floor + 1}`, { attributes: floor >= 21 ? { status: 'buildStage' } : {} }),
  ),
  ...['Кровля', 'Лифты', 'Фасад & витражи'].map((name) => place('project', house2, name)),
];
const parking = place('project', riverside, 'Подземный паркинг', synchronised);

const quay = place('project', organizations[0], 'North Quay Business Centre', {
  objectName: 'North Quay Business Centre, towers A and B',
  objectAddress: '7 Quayside Road',
  pushedDate: Date.now() - 3 * DAY_MS,
  startDate: Date.UTC(2025, 0, 13),
  startDayOfWeek: 1,
});
const towerA = place('project', quay, 'Tower A');
const floors = place('project', towerA, 'Floors 1–10');
const school = place('project', organizations[0], 'Школа на 825 мест', {
  archivedDate: Date.now() - 40 * DAY_MS,
  archiveInitiator: created.owner,
});

export const projects = { riverside, house1, house2, sectionA, sectionB, parking, quay, towerA, floors, school };

const site = (name: string, objectAddress: string, start: string, end: string, parts: readonly string[]) => {
  const dates = { startDate: Date.parse(start), endDate: Date.parse(end) };
  const root = place('project', organizations[0], name, { objectAddress, startDayOfWeek: 1, ...dates });
  return { root, parts: parts.map((part) => place('project', root, part)) };
};

/** Further projects, which only a busy sample has. */
export const otherSites = {
  clinic: site('Поликлиника на 600 посещений', 'г. Приозёрск, Сосновая ул., 3', '2024-08-19', '2027-02-26', [
    'Главный корпус',
    'Диагностический блок',
    'Наружные сети',
  ]),
  warehouse: site('Логистический центр «Восток»', 'Приозёрский р-н, 14-й км', '2025-04-07', '2027-09-30', [
    'Склад № 1',
    'Склад № 2',
    'Административный корпус',
    'Подъездные дороги',
  ]),
  kindergarten: site('Детский сад на 220 мест', 'г. Приозёрск, Школьный пер., 8', '2026-05-12', '2027-08-16', [
    'Здание',
    'Благоустройство',
  ]),
  mill: site('Old Mill Apartments', '21 Weir Lane', '2025-09-01', '2027-11-30', [
    'Mill building',
    'East wing',
    'Car park',
  ]),
};

const architecture = place('folder', sectionA, 'АР — архитектурные решения');
const details = place('folder', architecture, 'Узлы и детали');
const structure = place('folder', sectionA, 'КЖ — конструкции железобетонные');
const electrical = place('folder', floors, 'Electrical');
const heating = place('folder', sectionB, 'ОВ — отопление и вентиляция');
const oldIssue = place('folder', sectionA, 'Старая версия', {
  archivedDate: Date.now() - 12 * DAY_MS,
  archiveInitiator: created.owner,
});

const plan = (parent: Item, name: string, fields: object = {}) =>
  place('plan', parent, name, {
    status: 'NORMAL',
    version: '1',
    originalFileName: `${name}.pdf`,
    genplan: false,
    ...fields,
  });

const firstFloor = plan(architecture, 'План 1 этажа', { version: '3' });
const typicalFloor = plan(architecture, 'План типового этажа');
const facade = plan(architecture, 'Фасад 1–12', { originalFileName: 'АР-07 фасад.dwg' });
const slab = plan(structure, 'Опалубка плиты на отм. +3.000');
const nodes = plan(details, 'Узел примыкания кровли', { status: 'ERROR' });
const sitePlan = plan(riverside, 'Генплан', { genplan: true });
const lighting = plan(electrical, 'Lighting, floor 3');
const model = plan(sectionB, 'BIM-модель, 1 этаж', { originalFileName: 'Секция Б, 1 этаж.vizu' });
const heatingAlbum = plan(heating, 'Альбом ОВ, секция Б');
const storeRooms = plan(parking, 'Кладовые');
const guardPost = plan(parking, 'Пост охраны', { originalFileName: 'Пост охраны (восстановлен).dwg' });
const oldPlan = plan(oldIssue, 'План 1 этажа (2023)');

/** `folder` is the beginning of the name of its files' folder, which says what they are. */
const sheet = (parent: Item, name: string, position: number, kind: SheetKind, folder: string = kind) =>
  place('sheet', parent, name, {
    position,
    status: 'NORMAL',
    size: SHEET_SIZE,
    options: { displayUnits: 'm', planUnits: 'mm', scale: sheetKinds[kind].mmPerUnit },
    urlConverted: `sheets/${folder}-${idOf(`sheet files ${parent.id} ${name}`)}`,
    version: parent.version,
  });

export const sheets = {
  firstFloor: sheet(firstFloor, 'План на отм. 0.000', 1, 'offices'),
  firstFloorDoors: sheet(firstFloor, 'Ведомость дверей', 2, 'doors'),
  typicalFloor: sheet(typicalFloor, 'План на отм. +6.000', 1, 'flats'),
  facade: sheet(facade, 'Фасад в осях 1–12', 1, 'facade'),
  slab: sheet(slab, 'Опалубочный чертёж', 1, 'slab'),
  site: sheet(sitePlan, 'Генплан 1:500', 1, 'site'),
  model: sheet(model, 'Модель на отм. 0.000', 1, 'model'),
  lighting: sheet(lighting, 'Lighting layout', 1, 'lighting'),
};

/** What a viewer has to cope with: large sheets, and one whose file was damaged. */
export const hardSheets = {
  rooms300: sheet(storeRooms, '300 кладовых', 1, 'offices', 'rooms-300'),
  rooms1000: sheet(storeRooms, '1000 кладовых', 2, 'offices', 'rooms-1000'),
  damaged: sheet(guardPost, 'План поста', 1, 'offices', 'damaged'),
};

/** An album, as the server gives it: in no order. Its pages are numbered. */
const albumSheets = [
  sheet(heatingAlbum, 'План 9 этажа', 10, 'flats'),
  sheet(heatingAlbum, 'Общие данные', 1, 'doors'),
  ...Array.from({ length: 8 }, (_, floor) => sheet(heatingAlbum, `План ${floor + 1} этажа`, floor + 2, 'flats')),
  sheet(heatingAlbum, 'Схема стояков', 12, 'facade'),
  sheet(heatingAlbum, 'План кровли', 11, 'slab'),
];

const relation: Item = {
  id: idOf('relation site firstFloor'),
  type: 'sheetRelation',
  ancestry: entityPath(sheets.site),
  genSheetId: sheets.site.id,
  subSheetId: sheets.firstFloor.id,
  anchor: { top: 0.2, bottom: 0.5, left: 0.3, right: 0.6 },
  ...created,
};

/** The id of an object on a sheet, such as "door-104". */
export const objectIdOn = ({ urlConverted }: Item, name: string): string =>
  `${String(urlConverted).replace('sheets/', '')}-${name}`;

const statusOf = (name: string, status: string, daysAgo: number): Item => {
  const date = Date.now() - daysAgo * DAY_MS;
  const stamp = { date, userId: created.owner };
  return {
    id: idOf(`bim ${name}`),
    type: 'bimObject',
    ancestry: entityPath(sheets.model),
    internalId: objectIdOn(sheets.model, name),
    status,
    statusUpdateDate: date,
    statusUpdateUserId: created.owner,
    ...(status === 'accepted' ? { acceptedStatusModification: stamp } : { completedStatusModification: stamp }),
    ...created,
  };
};

export const places: Item[] = [
  statusOf('room-103', 'completed', 3),
  statusOf('room-105', 'accepted', 9),
  statusOf('door-105', 'accepted', 9),
  ...Object.values(projects),
  ...house2Works,
  ...[architecture, details, structure, electrical, heating, oldIssue],
  ...[
    firstFloor,
    typicalFloor,
    facade,
    slab,
    nodes,
    sitePlan,
    lighting,
    model,
    heatingAlbum,
    storeRooms,
    guardPost,
    oldPlan,
  ],
  ...Object.values(sheets),
  ...Object.values(hardSheets),
  ...albumSheets,
  relation,
];
