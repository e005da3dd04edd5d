import type { View } from '~/entities/view/View';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { buildingParts, partForm } from './buildingParts.ts';
import { daysAgo } from './daysAgo.ts';
import { idOf } from './idOf.ts';
import { FLOORS_VIEW_ID, remarkForm, remarkItems } from './remarks.ts';
import type { SitePicture } from './sitePictures.ts';

/** What the local server reads of a view's query. */
export interface SampleQuery {
  /** The type of the listed items. */
  type: string;
  /** Filters that always apply. */
  where?: object;
  /** "field:abc" or "field:cba". */
  sort?: string[];
  pagination?: { offset: number; limit: number };
  /** Fields that get the people whose ids stand at a path of the item. */
  people?: Readonly<Record<string, string>>;
  /** Fields that get the whole address of the file whose path stands in the item. */
  files?: Readonly<Record<string, string>>;
}

type Stored = Pick<View, 'title' | 'class' | 'map' | 'settings' | 'forCreate' | 'filters'> & { query: SampleQuery };

const view = (name: string, fields: Stored): Item => ({ id: idOf(`view ${name}`), type: ObjectType.VIEW, ...fields });

const emptyList = (subtitle: string, text: string, nothingSelected?: object) => ({
  emptyList: { nothingFound: { subtitle, text }, nothingSelected },
});

const DATE = `const toDate = (time) => new Date(time).toLocaleDateString('ru-RU');`;

const remarks = view('remarks', {
  title: 'Замечания стройконтроля',
  class: 'List',
  query: {
    type: ObjectType.FORM_INSTANCE,
    where: { formId: remarkForm.id },
    sort: ['createdDate:cba'],
    pagination: { offset: 0, limit: 40 },
    people: { authors: 'owner', crew: 'data.responsible' },
    files: { order: 'metadata.order' },
  },
  map: `(item) => {
  ${DATE}
  const { floor, severity, status, dueDate, comment } = item.data;
  const severities = { critical: 'Критично', major: 'Существенно', minor: 'Мелочь' };
  const states = { opened: 'Открыто', completed: 'Устранено', verified: 'Проверено' };
  const colors = { critical: 'error.main', major: 'warning.500', minor: 'grey.500' };
  const author = _.first(item.authors);
  const place = _.map(floor, 'title').join(', ');
  return {
    id: item.id,
    title: { value: item.title, placeholder: 'Без описания' },
    description: { value: place, placeholder: 'Этаж не указан' },
    icon: { value: 'Error', color: colors[severity] },
    avatar: author,
    chips: [
      { icon: 'Status', color: 'states.' + status, value: states[status], placeholder: 'Нет состояния' },
      { icon: 'Calendar', color: 'grey.500', value: dueDate && toDate(dueDate), placeholder: 'Без срока' },
      { value: severities[severity], placeholder: 'Не оценено' },
      { value: item.metadata && item.metadata.number && '№ ' + item.metadata.number, placeholder: 'Без номера' },
    ],
    users: _.map(item.crew, ({ name, position, avatar }) => ({ name, caption: position, avatar })),
    docUrl: item.order,
    fields: [
      { title: 'Этаж', value: place, placeholder: 'Не указан' },
      { title: 'Выявлено', value: toDate(item.createdDate) },
      { title: 'Автор', value: author && author.name },
      { title: 'Примечание', value: comment, placeholder: 'Нет' },
    ],
  };
}`,
  settings: emptyList('Замечаний нет', 'Измените фильтры или добавьте замечание.'),
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: remarkForm.id },
  filters: [
    { type: 'text', title: 'Что не так', icon: 'Search', placeholder: 'Что не так', params: { title: '' } },
    {
      type: 'view',
      title: 'Этаж',
      icon: 'Home',
      placeholder: 'Выберите этаж',
      viewId: FLOORS_VIEW_ID,
      multiple: true,
      params: { 'data.floor': [] },
      fields: ['id', 'title'],
    },
    { type: 'date', title: 'Устранить до', icon: 'Calendar', placeholder: 'Период', params: { 'data.dueDate': {} } },
    { type: 'switch', title: 'Только открытые', icon: 'Status', params: { 'data.status': ['opened'] } },
  ],
});

const floors = view('floors', {
  title: 'Этажи',
  class: 'List',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: partForm.id, metadata: { kind: 'floor' } } },
  map: `({ id, title, data }) => ({ id, title: { value: title }, description: { value: data.area + ' м²' } })`,
  settings: emptyList('Этажей нет', 'Измените поиск.'),
  filters: [{ type: 'text', title: 'Этаж', placeholder: 'Этаж', params: { title: '' } }],
});

const permits = view('permits', {
  title: 'Permits to work',
  class: 'List',
  query: {
    type: ObjectType.FORM_INSTANCE,
    where: { formId: idOf('form permit-to-work') },
    sort: ['createdDate:cba'],
    people: { supervisors: 'data.supervisor' },
  },
  map: `({ id, title, data, supervisors }) => ({
  id,
  title: { value: title, placeholder: 'No description' },
  description: { value: data.crewSize && data.crewSize + ' workers' },
  chips: [{ icon: 'Lightning', value: { hot: 'Hot work', height: 'Work at height', electrical: 'Electrical' }[data.kind] }],
  users: _.map(supervisors, ({ name, position, avatar }) => ({ name, caption: position, avatar })),
})`,
  settings: emptyList('No permits', 'Change the filters or issue a permit.'),
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: idOf('form permit-to-work') },
  filters: [
    { type: 'text', title: 'Work to be done', icon: 'Search', placeholder: 'Work to be done', params: { title: '' } },
    { type: 'switch', title: 'Supervised by me', icon: 'User', params: { 'data.supervisor': ['{currentUser}'] } },
  ],
});

const rooms = view('building', {
  title: 'Состав здания',
  class: 'Tree',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: partForm.id } },
  map: `({ id, parentId, title, metadata }) => {
  const icons = { house: 'Project', floor: 'Row', room: 'Cell' };
  return {
    id,
    parentId,
    title: { value: title, placeholder: 'Без названия' },
    icon: { value: icons[metadata.kind], color: 'grey.500' },
    isFolder: metadata.kind !== 'room',
  };
}`,
  settings: emptyList('Здание пусто', 'Добавьте корпус.'),
});

const diaryForm: Item = {
  id: idOf('form photo-diary'),
  type: ObjectType.FORM,
  code: 'photo-diary',
  title: 'Запись фотоотчёта',
  tags: [],
  scheme: {
    required: ['subject'],
    properties: {
      subject: { type: 'text', title: 'Что снято' },
      note: { type: 'textarea', title: 'Описание', rowsMin: 3 },
      photos: { type: 'attachments', title: 'Фотографии' },
    },
  },
};

const diaryHook: Item = {
  id: idOf('hook photo-diary onChange'),
  type: ObjectType.HOOK,
  title: 'photo-diary: onChange',
  function: `({ item }) => ({ ...item, title: item.data.subject })`,
  hookType: 'onChange',
  form: diaryForm.id,
  tags: [],
};

const SUBJECTS: readonly [subject: string, note: string, picture: SitePicture, count: number][] = [
  [
    'Армирование плиты, захватка 2',
    'Шаг стержней 200 мм, фиксаторы установлены. Плита готова к бетонированию.',
    'rebar',
    5,
  ],
  ['Кладка стен 4 этажа', 'Выложено 60 % стен, проёмы по проекту.', 'bricks', 3],
  ['Стяжка в коридоре', 'Маяки выставлены, заливка завтра утром.', 'beacons', 4],
  ['Воздуховоды над холлом', 'Смонтированы магистрали П1 и В2, ждут изоляции.', 'tray', 2],
  ['Ceramic floor, lobby', 'Two tiles are chipped and will be replaced on Friday.', 'tiles', 1],
  ['Двери эвакуационных выходов', 'Установлены доводчики, нет ответных планок на двух дверях.', 'door', 6],
  ['Трещина у лифтовой шахты', 'Маяк стоит две недели, раскрытия нет.', 'crack', 2],
];

/** Every week shows the same photos: the server draws each once. */
const photo = (entry: number, picture: SitePicture, take: number) => {
  const url = `photos/${picture}-${take + 20}.png`;
  return {
    id: idOf(`diary ${entry} ${url}`),
    name: `${picture}-${take + 1}.png`,
    originalFileName: url,
    url,
    size: 180_000,
    status: 'UPLOADED',
  };
};

/** Three pages of cards. */
const DIARY_DAYS = 28;

const diary = Array.from({ length: DIARY_DAYS }, (_, index): Item => {
  const [subject, note, picture, count] = SUBJECTS[index % SUBJECTS.length]!;
  return {
    id: idOf(`diary ${index}`),
    type: ObjectType.FORM_INSTANCE,
    formId: diaryForm.id,
    title: subject,
    data: { subject, note, photos: Array.from({ length: count }, (_each, take) => photo(index, picture, take)) },
    owner: idOf(index % 2 ? 'petrov@monolit.example' : 'orlova@stroygrad.example'),
    reviewers: [],
    isArchived: false,
    relationsData: {},
    createdDate: daysAgo(DIARY_DAYS - index, 9),
  };
});

const photos = view('photos', {
  title: 'Фотоотчёт',
  class: 'Grid',
  query: {
    type: ObjectType.FORM_INSTANCE,
    where: { formId: diaryForm.id },
    sort: ['createdDate:cba'],
    people: { authors: 'owner' },
  },
  map: `({ id, title, data, authors, createdDate }) => {
  ${DATE}
  return {
    id,
    caption: { value: toDate(createdDate), color: 'primary.main' },
    title: { value: title, placeholder: 'Без названия' },
    description: { value: data.note, placeholder: 'Без описания' },
    images: { images: data.photos || [], placeholder: 'Нет фотографий' },
    users: _.map(authors, ({ name, position, avatar }) => ({ name, caption: position, avatar })),
  };
}`,
  settings: emptyList('Записей нет', 'Снимите, что сделано за день.'),
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: diaryForm.id },
  filters: [{ type: 'text', title: 'Что снято', icon: 'Search', placeholder: 'Что снято', params: { title: '' } }],
});

const drawingForm: Item = {
  id: idOf('form drawing'),
  type: ObjectType.FORM,
  code: 'drawing',
  title: 'Документ проекта',
  tags: [],
  scheme: { properties: { name: { type: 'text', title: 'Название' } } },
};

const DRAWINGS: readonly [name: string, file: string][] = [
  ['Трещина у лифтовой шахты, фото', 'photos/crack-7.png'],
  ['План 3 этажа & спецификация', 'files/План 3 этажа & спецификация.pdf'],
  ['Ведомость материалов', 'files/Ведомость материалов.xlsx'],
  ['Каркас корпуса 1', 'files/Каркас корпуса 1.ifc'],
  ['Boiler room', 'files/Boiler room.ifc'],
];

const drawings = DRAWINGS.map(([name, file], index): Item => ({
  id: idOf(`drawing ${file}`),
  type: ObjectType.FORM_INSTANCE,
  formId: drawingForm.id,
  title: name,
  data: { name, file },
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: daysAgo(DRAWINGS.length - index, 9),
}));

const drawingFiles = view('drawing-files', {
  title: 'Документы проекта',
  class: 'List',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: drawingForm.id }, files: { src: 'data.file' } },
  map: `({ id, title, data }) => ({ id, title: { value: title }, description: { value: data.file.split('.').pop() } })`,
  settings: emptyList('Документов нет', 'Измените поиск.'),
  filters: [{ type: 'text', title: 'Название', placeholder: 'Название', params: { title: '' } }],
});

const documents = view('documents', {
  title: 'Просмотр документов',
  class: 'Document',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: drawingForm.id } },
  map: '(item) => item',
  settings: emptyList('Документ не выбран', 'Выберите документ в списке слева.'),
  filters: [{ type: 'view', title: 'Документ', viewId: drawingFiles.id, inSidebar: true, params: { ids: [] } }],
});

const menuItem = (name: string, { id: viewId }: Item, icon: string, order: number): Item => ({
  id: idOf(`menu item ${name}`),
  type: ObjectType.MENU_ITEM,
  name,
  viewId,
  icon,
  order,
});

/** Lists that the organisation has defined for itself, and what stands in them. */
export const viewItems: Item[] = [
  ...[remarks, floors, permits, rooms, photos, drawingFiles, documents],
  menuItem('Замечания', remarks, 'Error', 1),
  menuItem('Permits to work', permits, 'Lightning', 2),
  ...[partForm, diaryForm, diaryHook, drawingForm],
  ...[...buildingParts, ...remarkItems, ...diary, ...drawings],
];
