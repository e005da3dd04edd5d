import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { daysAgo } from './daysAgo.ts';
import { type Collection, collection, value } from './dictionaries.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';

const DAY_MS = 24 * 3_600_000;
const START = daysAgo(14, 6);

const [petrov, clarke] = ['petrov', 'clarke'].map(
  (name) => users.find(({ email }) => (email as string).startsWith(`${name}@`))!.id,
);

const status = (name: string, color: string) => value('status', name, { color });

const [planned, offered, accepted, rejected] = [
  status('Не начато', '#5f6b7a'),
  status('Предъявлено', 'stateTexts.completed'),
  status('Принято', 'stateTexts.verified'),
  status('Не принято', 'stateTexts.opened'),
] as const;

/** One letter is one cell. A place where nothing is built has a dot. */
const STATUSES: Readonly<Record<string, string | undefined>> = {
  n: planned.id,
  o: offered.id,
  a: accepted.id,
  r: rejected.id,
};

const acceptance: Item = {
  id: idOf('form acceptance'),
  type: ObjectType.FORM,
  code: 'acceptance',
  title: 'Приёмка работ',
  scheme: {
    required: ['status'],
    properties: {
      status: { type: 'status', title: 'Статус' },
      offeredDate: { type: 'date', title: 'Предъявлено к приёмке' },
      volume: { type: 'number', title: 'Выполнено, %', minimum: 0, maximum: 100 },
      checkedBy: { type: 'user', title: 'Принимает' },
      remark: { type: 'textarea', title: 'Замечания', rowsMin: 3 },
    },
  },
  tags: [],
};

const hooks: Item[] = Object.entries({
  onSave: `({ item, user }) => ({ ...item, metadata: { ...item.metadata, savedBy: user.name } })`,
  canSave: `({ item }) => ({
  value: item.data.status !== '${rejected.id}' || Boolean(item.data.remark),
  errorMessage: 'Напишите, почему работа не принята.',
})`,
}).map(([hookType, text]) => ({
  id: idOf(`hook acceptance ${hookType}`),
  type: ObjectType.HOOK,
  title: `acceptance: ${hookType}`,
  function: text,
  hookType,
  form: acceptance.id,
  tags: [],
}));

interface Plan {
  title: string;
  checkedBy: string | undefined;
  remark: string;
  rows: [dictionary: string, heading: string];
  columns: [dictionary: string, heading: string, ...names: string[]];
  cells: Readonly<Record<string, string>>;
}

const PLANS: readonly Plan[] = [
  {
    title: 'Корпус 1: отделка и инженерные сети по этажам',
    checkedBy: petrov,
    remark: 'Отклонение по плоскости 6 мм на 2 м, исправить до чистовой отделки.',
    rows: ['floors', 'Этаж'],
    columns: [
      'finishing_works',
      'Вид работ',
      'Перегородки',
      'Электромонтаж',
      'Отопление',
      'Водоснабжение',
      'Вентиляция',
      'Окна',
      'Штукатурка',
      'Стяжка',
      'Плитка',
      'Двери',
      'Чистовая отделка',
    ],
    // Nobody plasters the cellar or the car park, and neither has windows.
    cells: {
      Подвал: 'aaaaa..a.a.',
      Паркинг: '.aa.a..a.o.',
      '1 этаж': 'aaaaaaaaaro',
      '2 этаж': 'aaaaaaaaoon',
      '3 этаж': 'aaaaaaaronn',
      '4 этаж': 'aaaaaaaonnn',
      '5 этаж': 'aaaaaaronnn',
      '6 этаж': 'aaaaaaonnnn',
      '7 этаж': 'aaaaronnnnn',
      '8 этаж': 'aaaaoonnnnn',
      '9 этаж': 'aaaronnnnnn',
      '10 этаж': 'aaoonnnnnnn',
      '11 этаж': 'aoonnnnnnnn',
      '12 этаж': 'ronnnnnnnnn',
      'Технический этаж': 'onnnn.nn.nn',
    },
  },
  {
    title: 'Tower A: façade by elevation',
    checkedBy: clarke,
    remark: 'Gasket missing at two transoms.',
    rows: ['elevations', 'Elevation'],
    columns: ['facade_steps', 'Step', 'Brackets', 'Insulation', 'Membrane', 'Rails', 'Panels', 'Sealing'],
    cells: { North: 'aaaaro', East: 'aaaoon', South: 'aaronn', West: 'aoonnn', Podium: 'aa.aan' },
  },
];

const byName = <Named extends { name: string }>(values: readonly Named[]) =>
  values.toSorted((a, b) => a.name.localeCompare(b.name, 'ru'));

/** The content store lists the values by name, and not as the board lays them out. */
function makeBoard({ title, checkedBy, remark, rows, columns, cells }: Plan): Item[] {
  const [rowReferenceName, rowHeading] = rows;
  const [columnReferenceName, columnHeading, ...works] = columns;
  const rowValues = Object.keys(cells).map((name) => value(rowReferenceName, name));
  const columnValues = works.map((name) => value(columnReferenceName, name));
  const id = idOf(`checkboard ${title}`);
  const dictionaries: Collection[] = [
    collection(rowReferenceName, rowHeading, byName(rowValues)),
    collection(columnReferenceName, columnHeading, byName(columnValues)),
  ];

  const makeCell = (letter: string, rowIndex: number, colIndex: number): Item => ({
    id: idOf(`cell ${title} ${rowIndex} ${colIndex}`),
    type: ObjectType.FORM_INSTANCE,
    formId: acceptance.id,
    parentId: id,
    title: `${rowValues[rowIndex]!.name}, ${works[colIndex]}`,
    data: {
      status: STATUSES[letter],
      ...(letter !== 'n' && { offeredDate: START + (rowIndex + colIndex) * DAY_MS, checkedBy: [checkedBy] }),
      ...(letter === 'a' && { volume: 100 }),
      ...(letter === 'r' && { remark }),
    },
    metadata: {
      rowIndex,
      colIndex,
      rowElementId: rowValues[rowIndex]!.id,
      colElementId: columnValues[colIndex]!.id,
      statusField: 'status',
    },
    owner: checkedBy,
    reviewers: [],
    isArchived: false,
    relationsData: {},
    createdDate: START,
  });

  return [
    { id, type: ObjectType.CHECKBOARD, title, formId: acceptance.id, rowReferenceName, columnReferenceName },
    ...dictionaries,
    ...Object.values(cells).flatMap((letters, rowIndex) =>
      letters.split('').flatMap((letter, colIndex) => (letter === '.' ? [] : makeCell(letter, rowIndex, colIndex))),
    ),
  ];
}

export const checkboards: Item[] = [
  collection('status', 'Статусы', [planned, offered, accepted, rejected]),
  acceptance,
  ...hooks,
  ...PLANS.flatMap(makeBoard),
];
