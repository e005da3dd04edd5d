import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';
import { objectIdOn, projects, sheets } from './places.ts';
import { categories } from './references.ts';
import { findScheduleTask } from './schedules.ts';
import { type SitePicture, sitePictures } from './sitePictures.ts';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const MINUTES_OF_WORK = 480;
const [admin, orlova, petrov, clarke, , nair] = users.map(({ id }) => id);
const { sectionA, sectionB, house2, parking, floors, quay } = projects;
const { firstFloor, typicalFloor, slab, lighting, model } = sheets;

export interface Sketch {
  at: Item;
  title: string;
  state?: 'opened' | 'completed' | 'verified';
  owner?: string;
  assignUsers?: string[];
  category?: Item;
  /** Days from today; a date before today is overdue while the task is open. */
  due?: number;
  madeDaysAgo?: number;
  doneAfterDays?: number;
  point?: [number, number];
  comments?: [author: string | undefined, text: string, hoursLater?: number][];
  photos?: string[];
  /** What the photos show. */
  picture?: SitePicture;
  more?: object;
}

const sketches: Sketch[] = [
  {
    at: firstFloor,
    title: 'Трещина в штукатурке у лифтового холла',
    assignUsers: [petrov!],
    category: categories.plaster,
    due: 2,
    madeDaysAgo: 3,
    point: [820, 770],
    comments: [
      [clarke, 'Ширина раскрытия около 1 мм, нужен ремонт с армированием.', 1],
      [petrov, 'Бригада выйдет завтра с утра.', 3],
      [orlova, 'Сетку и состав выдадут на складе.<br/>Накладная у кладовщика.', 4],
      [petrov, 'Расшили трещину, завтра клеим сетку.', 25],
      [clarke, 'Please take a photo before you cover the mesh.', 27],
      [petrov, 'Сетка приклеена, фото приложил. Сохнет сутки.', 50],
    ],
    photos: ['Холл-1', 'Холл-2'],
    picture: 'crack',
    more: { important: true, mailingList: [orlova], docTitle: 'Трещины штукатурного слоя', docNumber: 'ПП 14-2022' },
  },
  {
    at: firstFloor,
    title: 'Дверь Д-7 <правая> & порог: зазор "12 мм"',
    assignUsers: [petrov!],
    due: -4,
    madeDaysAgo: 15,
    point: [1460, 910],
    comments: [[orlova, 'Срок прошёл, прошу сообщить дату устранения.']],
  },
  {
    at: firstFloor,
    title: 'Не выставлены маяки в осях 3–5',
    state: 'completed',
    assignUsers: [petrov!],
    category: categories.floors,
    due: -1,
    madeDaysAgo: 9,
    point: [1460, 1230],
    photos: ['Маяки'],
    picture: 'beacons',
  },
  {
    at: firstFloor,
    title: 'Скол плитки в тамбуре',
    state: 'verified',
    category: categories.floors,
    point: [440, 780],
  },
  {
    at: typicalFloor,
    title: 'Отклонение стены от вертикали, ось Г',
    owner: clarke,
    assignUsers: [petrov!],
    category: categories.plaster,
    due: 6,
    madeDaysAgo: 1,
    point: [1060, 270],
    more: { isReopened: true },
  },
  { at: typicalFloor, title: 'Нет гильз под стояки К1', category: categories.plumbing, due: 10, point: [1800, 420] },
  {
    at: slab,
    title: 'Оголение арматуры у проёма П-2',
    state: 'completed',
    owner: clarke,
    assignUsers: [petrov!],
    category: categories.concrete,
    madeDaysAgo: 12,
    point: [960, 1100],
    comments: [[petrov, 'Зачистили, нанесли ремонтный состав.']],
    photos: ['Проём-П2'],
    picture: 'rebar',
  },
  { at: slab, title: 'Раковины в бетоне плиты', state: 'verified', category: categories.concrete, point: [1500, 600] },
  {
    at: sectionA,
    title: 'Ограждение лестничного марша не закреплено',
    assignUsers: [petrov!],
    category: categories.safety,
    due: 0,
    madeDaysAgo: 0,
    more: { important: true, location: 'Лестница Л-1, 4 этаж' },
  },
  {
    at: sectionA,
    title: '',
    category: categories.safety,
    madeDaysAgo: 2,
    more: { description: 'Мусор на путях эвакуации' },
  },
  { at: sectionA, title: 'Акт скрытых работ по гидроизоляции', state: 'completed', owner: orlova },
  { at: sectionB, title: 'Промочка с кровли, квартира 48', assignUsers: [petrov!], due: 4, madeDaysAgo: 5 },
  { at: sectionB, title: 'Заменить разбитый стеклопакет', state: 'verified', assignUsers: [petrov!], madeDaysAgo: 30 },
  { at: house2, title: 'Подготовить фронт работ для кладки', owner: admin, due: 14 },
  {
    at: parking,
    title: 'Протечка деформационного шва',
    assignUsers: [petrov!],
    category: categories.concrete,
    due: -2,
  },
  {
    at: lighting,
    title: 'Cable tray clashes with the duct at grid C/4',
    owner: clarke,
    assignUsers: [nair!],
    category: categories.electrical,
    due: 3,
    madeDaysAgo: 2,
    point: [1600, 710],
    comments: [[nair, 'We can drop the tray by 150 mm. Please confirm the ceiling height.']],
    photos: ['Tray-C4'],
    picture: 'tray',
  },
  {
    at: lighting,
    title: 'Emergency light missing by stair 2',
    assignUsers: [nair!],
    state: 'completed',
    point: [520, 300],
  },
  { at: floors, title: 'Fire stopping around risers', owner: clarke, category: categories.safety, due: 8 },
  { at: quay, title: 'Site hoarding damaged by the wind', state: 'verified', madeDaysAgo: 20 },
  { at: sectionA, title: 'Дубль: трещина в холле', madeDaysAgo: 3, more: { archivedDate: Date.now() - DAY_MS } },
  {
    at: model,
    title: 'Дверь не закрывается: перекос коробки',
    assignUsers: [petrov!],
    due: 5,
    point: [1292, 665],
    more: { objectId: objectIdOn(model, 'door-104') },
  },
  {
    at: model,
    title: 'Неровный шов плитки у порога',
    state: 'completed',
    assignUsers: [petrov!],
    category: categories.floors,
    point: [1360, 560],
    more: { objectId: objectIdOn(model, 'room-104') },
  },
  { at: findScheduleTask(sectionA, '1.10'), title: 'Не хватает щитов опалубки', assignUsers: [petrov!], due: 1 },
  { at: findScheduleTask(sectionA, '1.10'), title: 'Проверить отметки верха плиты', state: 'completed' },
  { at: findScheduleTask(quay, '2.2'), title: 'Missing bolts at grid C4', owner: clarke, due: 4 },
];

const today = new Date().setHours(9, 0, 0, 0);
/** When the server starts before nine, what happened today has happened just now. */
const past = (date: number) => Math.min(date, Date.now());

/** A task with its comments and photos. */
export function makeTask(sketch: Sketch, index: number): Item[] {
  const {
    at,
    title,
    state = 'opened',
    owner = orlova,
    category,
    due,
    madeDaysAgo = 7,
    doneAfterDays = 2,
    point,
    more,
  } = sketch;
  // Minutes keep tasks of one day in their order.
  const createdDate = past(today - madeDaysAgo * DAY_MS + (index % MINUTES_OF_WORK) * 60_000);
  const finished = state === 'opened' ? undefined : past(Math.min(createdDate + doneAfterDays * DAY_MS, today));
  const ancestry = entityPath(at);
  const task: Item = {
    id: idOf(`task ${index}`),
    type: 'task',
    ancestry,
    title,
    code: String(index + 1),
    state,
    owner,
    createdDate,
    lastModifiedDate: finished ?? createdDate,
    completeDate: finished,
    dueDate: due === undefined ? undefined : today + due * DAY_MS,
    assignUsers: sketch.assignUsers ?? [],
    mailingList: [],
    categoryIds: category ? [category.id] : [],
    important: false,
    isReopened: false,
    points: point ? [{ x: point[0], y: point[1] }] : null,
    projectsPath: ancestry.match(/\/[^/]+:PROJECT/g)!.join(''),
    ...more,
  };
  const path = entityPath(task);
  const comments = (sketch.comments ?? []).map(([author, text, hoursLater], number) => ({
    id: idOf(`comment ${index} ${number}`),
    type: 'comment',
    ancestry: path,
    owner: author,
    createdDate: createdDate + (hoursLater ?? number + 1) * HOUR_MS,
    text,
  }));
  const { picture = sitePictures[index % sitePictures.length]! } = sketch;
  const photos = (sketch.photos ?? []).map((name, number) => ({
    id: idOf(`attachment ${index} ${name}`),
    type: 'attachment',
    ancestry: path,
    owner,
    createdDate: createdDate + number * 60_000,
    uploadDate: createdDate,
    originalName: `${name}.png`,
    fileName: `${name}.png`,
    fileSize: 180_000,
    contentType: 'image/png',
    urlToFile: `photos/${picture}-${number + 1}.png`,
    urlToThumbnail: `photos/${picture}-${number + 1}-small.png`,
    status: 'NORMAL',
    attachmentType: 'OTHER',
  }));
  return [task, ...comments, ...photos];
}

export const tasks = sketches.flatMap(makeTask);
