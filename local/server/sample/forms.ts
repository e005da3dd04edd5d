import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { daysAgo } from './daysAgo.ts';
import { valueOf } from './dictionaries.ts';
import { deliveryHooks, permitHooks, pourHooks } from './formHooks.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const START = daysAgo(10, 6);

const tag = (title: string): Item => ({ id: idOf(`tag ${title}`), type: ObjectType.TAG, title });
/** The app finds each kind of form by the title of its tag. */
const customForm = tag('customForm');

const userOf = (email: string) => users.find((user) => (user.email as string).startsWith(`${email}@`))!.id;
const [orlova, petrov, clarke, nair, kuznetsov] = ['orlova', 'petrov', 'clarke', 'nair', 'kuznetsov'].map(userOf);

export const choice = (value: string, title: string, color?: string) => ({
  const: value,
  title,
  ...(color && { color }),
});

const form = (code: string, title: string, scheme: object): Item => ({
  id: idOf(`form ${code}`),
  type: ObjectType.FORM,
  code,
  title,
  scheme,
  tags: [customForm.id],
});

const pour = form('concrete-pour', 'Приёмка бетонирования', {
  required: ['element', 'pouredDate', 'volume', 'grade', 'responsible'],
  properties: {
    element: { type: 'text', title: 'Конструкция', description: 'Например, плита перекрытия', minLength: 3 },
    place: { type: 'dictionary', dictionaryName: 'places', isTree: true, title: 'Место работ' },
    pouredDate: { type: 'date', title: 'Дата бетонирования' },
    startedAt: { type: 'datetime', title: 'Начало укладки' },
    finishedAt: { type: 'datetime', title: 'Конец укладки' },
    volume: { type: 'number', title: 'Объём, м³', minimum: 0.5, maximum: 900 },
    grade: {
      type: 'select',
      title: 'Класс бетона',
      enum: ['B20', 'B25', 'B30', 'B35'],
      enumDisabled: ['B20'],
      helperText: 'B20 по проекту не применяется',
    },
    method: {
      type: 'buttonSwitcher',
      title: 'Подача',
      enum: ['pump', 'bucket', 'chute'],
      enumNames: ['Насос', 'Бадья', 'Лоток'],
    },
    materials: {
      type: 'dictionary',
      dictionaryName: 'materials',
      multiple: true,
      sort: [{ property: 'name', sort: 'ASCENDING' }],
      title: 'Материалы',
    },
    trucks: { type: 'array', title: 'Номера миксеров', items: { type: 'text', title: 'Номер' } },
    isWinter: { type: 'checkbox', title: 'Зимнее бетонирование' },
    temperature: { type: 'number', title: 'Температура смеси, °C', hidden: true },
    responsible: { type: 'user', title: 'Ответственный' },
    crew: { type: 'user', title: 'Звено', multiple: true },
    checked: {
      type: 'checkboxes',
      title: 'Проверено до укладки',
      items: {
        type: 'text',
        oneOf: [choice('rebar', 'Арматура'), choice('formwork', 'Опалубка'), choice('inserts', 'Закладные детали')],
      },
    },
    points: {
      type: 'checklist',
      title: 'Контроль укладки',
      groups: [
        {
          id: 'mix',
          name: 'Бетонная смесь',
          items: [
            { id: 1, name: 'Осадка конуса соответствует паспорту' },
            { id: 2, name: 'Отобраны образцы-кубы' },
          ],
        },
        {
          id: 'work',
          name: 'Укладка',
          items: [
            { id: 1, name: 'Смесь уплотнена вибратором' },
            { id: 2, name: 'Рабочие швы подготовлены' },
          ],
        },
      ],
      variants: [
        { id: 'yes', name: 'Да', color: 'states.verified' },
        { id: 'no', name: 'Нет', color: 'states.opened' },
      ],
    },
    curing: {
      type: 'object',
      title: 'Уход за бетоном',
      required: ['cover'],
      properties: {
        cover: { type: 'radio', title: 'Укрытие', oneOf: [choice('film', 'Плёнка'), choice('mats', 'Тепловые маты')] },
        until: { type: 'date', title: 'Выдерживать до' },
      },
    },
    laboratory: { type: 'email', title: 'Почта лаборатории' },
    comment: { type: 'textarea', title: 'Примечание', rowsMin: 3 },
    photos: { type: 'attachments', title: 'Фотографии' },
    verdict: {
      type: 'radio',
      variant: 'button',
      title: 'Заключение инспектора',
      disabled: true,
      oneOf: [choice('accepted', 'Принято', 'states.verified'), choice('rejected', 'Не принято', 'states.opened')],
    },
  },
});

const delivery = form('delivery', 'Приёмка материалов', {
  required: ['waybill', 'supplier', 'materials'],
  properties: {
    waybill: { type: 'text', title: 'Номер накладной' },
    supplier: { type: 'text', title: 'Поставщик' },
    arrivedAt: { type: 'datetime', title: 'Время прибытия' },
    materials: { type: 'dictionary', dictionaryName: 'materials', multiple: true, title: 'Материалы' },
    receivedBy: { type: 'user', title: 'Принял' },
    isComplete: { type: 'checkbox', title: 'Количество соответствует накладной' },
    defects: { type: 'textarea', title: 'Расхождения', hidden: true, rowsMin: 3 },
  },
});

const permit = form('permit-to-work', 'Permit to work', {
  required: ['work', 'kind', 'validFrom', 'supervisor'],
  properties: {
    work: { type: 'text', title: 'Work to be done' },
    kind: {
      type: 'select',
      title: 'Kind of work',
      oneOf: [
        choice('hot', 'Hot work'),
        choice('height', 'Work at height'),
        choice('electrical', 'Electrical isolation'),
      ],
    },
    validFrom: { type: 'datetime', title: 'Valid from' },
    validUntil: { type: 'datetime', title: 'Valid until' },
    supervisor: { type: 'user', title: 'Supervisor' },
    crewSize: { type: 'number', title: 'Number of workers', minimum: 1 },
    precautions: {
      type: 'checkboxes',
      title: 'Precautions taken',
      items: {
        type: 'text',
        oneOf: [
          choice('barriers', 'Barriers and signs'),
          choice('extinguisher', 'Fire extinguisher at hand'),
          choice('harness', 'Harnesses inspected'),
        ],
      },
    },
    isBriefed: { type: 'checkbox', title: 'The crew has been briefed' },
    remarks: { type: 'textarea', title: 'Remarks', rowsMin: 3 },
  },
});

export const hooksOf = ({ id, code }: Item, texts: Readonly<Record<string, string>>): Item[] =>
  Object.entries(texts).map(([hookType, text]) => ({
    id: idOf(`hook ${code as string} ${hookType}`),
    type: ObjectType.HOOK,
    title: `${code as string}: ${hookType}`,
    function: text,
    hookType,
    form: id,
    tags: [],
  }));

const instance = (
  { id, code }: Item,
  number: number,
  title: string,
  owner: string | undefined,
  data: object,
  metadata: object = {},
): Item => ({
  id: idOf(`instance ${code as string} ${number}`),
  type: ObjectType.FORM_INSTANCE,
  formId: id,
  title,
  data,
  metadata,
  owner,
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: START + number * DAY_MS,
});

const POURS: readonly [element: string, volume: number, place: string[]][] = [
  ['Фундаментная плита, захватка 1', 420, ['Корпус 1', 'Фундаментная плита', 'Оси 1–4 / А–Г']],
  ['Фундаментная плита, захватка 2', 385, ['Корпус 1', 'Фундаментная плита', 'Оси 4–8 / А–Г']],
  ['Стены 1 этажа', 64, ['Корпус 1', '1 этаж', 'Оси 1–4 / А–Г']],
  ['Лестничный марш ЛМ-1', 3.5, ['Корпус 1', '1 этаж', 'Лестница Л1']],
  ['Перекрытие над 1 этажом', 118, ['Корпус 1', '1 этаж', 'Оси 4–8 / А–Г']],
  ['Колонны 2 этажа', 27, ['Корпус 1', '2 этаж', 'Оси 1–4 / А–Г']],
  ['Перекрытие над 2 этажом', 118, ['Корпус 1', '2 этаж', 'Оси 4–8 / А–Г']],
  ['Пандус паркинга', 46, ['Подземный паркинг', '1 этаж', 'Оси 1–4 / А–Г']],
  ['Фундаментная плита паркинга', 560, ['Подземный паркинг', 'Фундаментная плита', 'Оси 1–4 / А–Г']],
  ['Стены лифтовой шахты', 31, ['Корпус 2', '1 этаж', 'Лестница Л1']],
];

const pours = POURS.map(([element, volume, place], index) => {
  const pouredDate = START + index * DAY_MS;
  const data = {
    element,
    place: [valueOf('places', ...place)],
    pouredDate,
    startedAt: pouredDate + 2 * HOUR_MS,
    finishedAt: pouredDate + 9 * HOUR_MS,
    volume,
    grade: volume > 300 ? 'B30' : 'B25',
    method: 'pump',
    materials: [valueOf('materials', 'Бетон B25 F150 W6')],
    trucks: ['А 214 КР', 'М 037 ТО'],
    responsible: [petrov],
    // The last of them has left the company since.
    crew: index % 3 ? [petrov] : [petrov, kuznetsov],
    checked: ['rebar', 'formwork'],
    points: { 'mix.1': 'yes', 'mix.2': 'yes', 'work.1': index % 4 ? 'yes' : 'no' },
    curing: { cover: 'film', until: pouredDate + 7 * DAY_MS },
    ...(index < 3 && { verdict: 'accepted' }),
  };
  return instance(pour, index, `${element}, ${volume} м³`, index % 2 ? orlova : petrov, data, {
    savedBy: 'Игорь Петров',
  });
});

const DELIVERIES: readonly [waybill: string, supplier: string, ...materials: string[]][] = [
  ['1187', 'Приозёрский бетонный завод', 'Бетон B25 F150 W6'],
  ['0412/26', 'Металлторг', 'Арматура А500С, 12 мм', 'Арматура А500С, 16 мм', 'Проволока вязальная'],
  ['0431/26', 'Металлторг', 'Арматура А500С, 25 мм'],
  ['88-Ф', 'Опалубка Сервис', 'Фанера ламинированная', 'Смазка для опалубки'],
  ['2209', 'Стройкерамика', 'Кирпич полнотелый М150', 'Раствор М150'],
  ['5-114', 'Электроснаб', 'Кабель ВВГнг 3×2,5', 'Лоток кабельный 200 мм'],
  ['1203', 'Приозёрский бетонный завод', 'Бетон B30 F200 W8'],
  ['77/1', 'Тёплый дом', 'Минвата фасадная', 'Стеклосетка'],
];

const deliveries = DELIVERIES.map(([waybill, supplier, ...materials], index) => {
  const isComplete = index !== 2;
  const data = {
    waybill,
    supplier,
    arrivedAt: START + index * DAY_MS + 3 * HOUR_MS,
    materials: materials.map((name) => valueOf('materials', name)),
    receivedBy: [orlova],
    isComplete,
    ...(!isComplete && { defects: 'Недостача одной пачки, 2,1 т. Поставщик извещён.' }),
  };
  return instance(delivery, index, `№ ${waybill}, ${supplier}`, orlova, data);
});

const PERMITS: readonly [work: string, kind: string, precautions: string[]][] = [
  ['Welding of cable tray brackets, floor 4', 'hot', ['barriers', 'extinguisher']],
  ['Glazing of the east façade', 'height', ['barriers', 'harness']],
  ['Isolation of distribution board DB-2', 'electrical', ['barriers']],
  ['Roof membrane, tower A', 'hot', ['barriers', 'extinguisher', 'harness']],
  ['Replacement of lift motor', 'electrical', ['barriers']],
  ['Scaffold extension, axis 7', 'height', ['harness']],
  ['Cutting of temporary beams', 'hot', ['extinguisher']],
];

const permits = PERMITS.map(([work, kind, precautions], index) => {
  const validFrom = START + index * DAY_MS + HOUR_MS;
  const data = {
    work,
    kind,
    validFrom,
    validUntil: validFrom + 8 * HOUR_MS,
    supervisor: [nair],
    crewSize: 2 + (index % 4),
    precautions,
    isBriefed: true,
  };
  return instance(permit, index, work, index % 2 ? nair : clarke, data);
});

export const forms: Item[] = [
  customForm,
  ...[pour, delivery, permit],
  ...hooksOf(pour, pourHooks),
  ...hooksOf(delivery, deliveryHooks),
  ...hooksOf(permit, permitHooks),
  ...[...pours, ...deliveries, ...permits],
];
