import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';

const DAY_MS = 24 * 3_600_000;
const START = Date.UTC(2026, 5, 1, 7);

const instance = (name: string, form: Item, title: string, data: object, day: number): Item => ({
  id: idOf(name),
  type: ObjectType.FORM_INSTANCE,
  formId: form.id,
  title,
  data,
  owner: idOf('petrov@monolit.example'),
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: START + day * DAY_MS,
});

const form = (code: string, title: string, properties: object, required: string[] = []): Item & { code: string } => ({
  id: idOf(`form ${code}`),
  type: ObjectType.FORM,
  code,
  title,
  tags: [],
  scheme: { required, properties },
});

const hook = (owner: Item & { code: string }, hookType: string, text: string): Item => ({
  id: idOf(`hook ${owner.code} ${hookType}`),
  type: ObjectType.HOOK,
  title: `${owner.code}: ${hookType}`,
  function: text,
  hookType,
  form: owner.id,
  tags: [],
});

const emptyList = (subtitle: string, text: string, nothingSelected?: object) => ({
  emptyList: { nothingFound: { subtitle, text }, nothingSelected },
});

const floorForm = form('floor-drawing', 'Чертёж этажа', { name: { type: 'text', title: 'Название' } });

/** The attic has not been converted yet, so it cannot be opened. */
const FLOORS: readonly [name: string, folder?: string][] = [
  ['1 этаж', 'sheets/cafm-1-ru'],
  ['2 этаж', 'sheets/cafm-2-ru'],
  ['3 этаж', 'sheets/cafm-3-ru'],
  ['Технический этаж'],
];

const floors = FLOORS.map(([name, folder], index) =>
  instance(`floor drawing ${index + 1}`, floorForm, name, { name, folder }, index),
);

const floorView: Item = {
  id: idOf('view floor-drawings'),
  type: ObjectType.VIEW,
  title: 'Чертежи этажей',
  class: 'List',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: floorForm.id }, files: { src: 'data.folder' } },
  map: `({ id, title, src }) => ({ id, title: { value: title }, description: { value: src ? '' : 'Чертёж готовится' } })`,
  settings: emptyList('Чертежей нет', 'Измените поиск.'),
  filters: [{ type: 'text', title: 'Этаж', placeholder: 'Этаж', params: { title: '' } }],
};

const place = (title: string) => ({ type: 'cafm', title, viewId: floorView.id });

const equipmentForm = form(
  'equipment',
  'Оборудование',
  {
    name: { type: 'text', title: 'Название' },
    state: {
      type: 'buttonSwitcher',
      title: 'Состояние',
      enum: ['works', 'service', 'broken'],
      enumNames: ['Работает', 'Нужно обслуживание', 'Неисправно'],
    },
    place: place('Место на чертеже'),
  },
  ['name'],
);

const equipmentHooks = [
  hook(
    equipmentForm,
    'onCreate',
    `({ item, initData }) => {
  const { pin, shapes, document } = initData || {};
  return { ...item, data: { state: 'works', ...(pin && { place: { pin, shapes, document } }), ...item.data } };
}`,
  ),
  hook(equipmentForm, 'onChange', `({ item }) => ({ ...item, title: item.data.name })`),
];

const KINDS: readonly [name: string, state: 'works' | 'service' | 'broken'][] = [
  ['Фанкойл', 'works'],
  ['Щит освещения', 'works'],
  ['Клапан дымоудаления', 'service'],
  ['Тепловая завеса', 'works'],
  ['Приточная установка', 'broken'],
  ['Кондиционер', 'works'],
  ['Насос отопления', 'service'],
];
const toPinPicture = (color: string) =>
  `data:image/svg+xml;base64,${btoa(
    `<svg xmlns="http://www.w3.org/2000/svg" width="28" height="42"><path fill="${color}" stroke="#fff" d="M14 41.5C11 33 .5 24 .5 14a13.5 13.5 0 0 1 27 0c0 10-10.5 19-13.5 27.5Z"/><circle cx="14" cy="14" r="5.5" fill="#fff"/></svg>`,
  )}`;
const PICTURES = {
  works: toPinPicture('#2e7d32'),
  service: toPinPicture('#ed6c02'),
  broken: toPinPicture('#d32f2f'),
};

const STYLES = { fillStyle: 'rgb(255,0,0)', strokeStyle: 'rgb(255,0,0)', lineWidth: 2 };
const PER_ROW = 10;

/** In three rows over the floor, in units of the drawing. */
function toPlace(name: string, number: number, imageUrl: string, floor: Item) {
  const [x, y] = [500 + (number % PER_ROW) * 200, 600 + Math.floor(number / PER_ROW) * 300];
  const pin = {
    id: idOf(`pin ${name}`),
    name: 'anno-image',
    points: [{ x, y }],
    bounds: { 'left-top': { x, y }, 'right-bottom': { x: x + 28, y: y + 42 } },
    w: 28,
    h: 42,
    angle: 0,
    imageUrl,
    styles: STYLES,
  };
  const box = {
    id: idOf(`box ${name}`),
    name: 'anno-box',
    points: [
      { x: x - 40, y: y - 20 },
      { x: x + 70, y: y + 60 },
    ],
    styles: STYLES,
  };
  return {
    pin,
    shapes: [box],
    document: { id: floor.id, title: floor.title, src: (floor.data as { folder: string }).folder },
  };
}

const equipmentOf = (floor: Item, level: number, count: number) =>
  Array.from({ length: count }, (_, number): Item => {
    const [kind, state] = KINDS[number % KINDS.length]!;
    const name = `${kind} ${level}.${String(number + 1).padStart(2, '0')}`;
    return instance(
      name,
      equipmentForm,
      name,
      { name, state, place: toPlace(name, number, PICTURES[state], floor) },
      number,
    );
  });

const equipmentView: Item = {
  id: idOf('view equipment'),
  type: ObjectType.VIEW,
  title: 'Оборудование',
  class: 'Cafm',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: equipmentForm.id }, sort: ['createdDate:abc'] },
  map: `({ id, title, data: { state, place = {} } }) => ({
  id,
  title: { value: title, placeholder: 'Без названия' },
  description: { value: { works: 'Работает', service: 'Нужно обслуживание', broken: 'Неисправно' }[state], placeholder: 'Состояние неизвестно' },
  pin: place.pin && { ...place.pin, imageUrl: ${JSON.stringify(PICTURES)}[state] || place.pin.imageUrl },
  shapes: place.shapes,
})`,
  settings: emptyList('Чертежа ещё нет', 'Этаж появится здесь, когда чертёж будет готов.', {
    subtitle: 'Выберите этаж',
    text: 'Оборудование показано на чертеже этажа.',
  }),
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: equipmentForm.id },
  filters: [
    {
      type: 'view',
      title: 'Этаж',
      viewId: floorView.id,
      inSidebar: true,
      params: { 'data.place.document': [] },
    },
    { type: 'text', title: 'Название', icon: 'Search', placeholder: 'Название', params: { title: '' } },
  ],
};

const repairForm = form(
  'repair',
  'Заявка на ремонт',
  {
    what: { type: 'text', title: 'Что случилось' },
    place: place('Где это'),
    comment: { type: 'textarea', title: 'Подробности', rowsMin: 3 },
  },
  ['what'],
);

const repairs = ['Не закрывается окно в коридоре', 'Мигает свет в холле', 'Leaking tap in the kitchen'].map(
  (what, index) => instance(`repair ${index}`, repairForm, what, { what }, 90 + index),
);

const repairView: Item = {
  id: idOf('view repairs'),
  type: ObjectType.VIEW,
  title: 'Заявки на ремонт',
  class: 'List',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: repairForm.id }, sort: ['createdDate:cba'] },
  map: `({ id, title, data }) => ({
  id,
  title: { value: title, placeholder: 'Без описания' },
  description: { value: _.get(data, 'place.document.title'), placeholder: 'Место не указано' },
})`,
  settings: emptyList('Заявок нет', 'Всё исправно.'),
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: repairForm.id },
  filters: [
    { type: 'text', title: 'Что случилось', icon: 'Search', placeholder: 'Что случилось', params: { title: '' } },
  ],
};

const menuItem = ({ title: name, id: viewId }: Item, icon: string, order: number): Item => ({
  id: idOf(`menu item ${name as string}`),
  type: ObjectType.MENU_ITEM,
  name,
  viewId,
  icon,
  order,
});

/** A building in use: its floors, what stands on them, and what has to be repaired. */
export const equipmentItems: Item[] = [
  ...[floorForm, equipmentForm, repairForm, ...equipmentHooks],
  hook(repairForm, 'onChange', `({ item }) => ({ ...item, title: item.data.what })`),
  ...[floorView, equipmentView, repairView],
  ...[menuItem(equipmentView, 'Settings', 3), menuItem(repairView, 'Error', 4)],
  ...[...floors, ...repairs],
  ...equipmentOf(floors[0]!, 1, 30),
  ...equipmentOf(floors[1]!, 2, 4),
  ...equipmentOf(floors[2]!, 3, 3),
];
