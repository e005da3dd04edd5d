import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { daysAgo } from './daysAgo.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';

const DAY_MS = 24 * 3_600_000;
const START = daysAgo(4, 5);

const [petrov, clarke, nair] = ['petrov', 'clarke', 'nair'].map(
  (name) => users.find(({ email }) => (email as string).startsWith(`${name}@`))!.id as string,
);

const checklistTag: Item = {
  id: idOf('tag checklist'),
  type: ObjectType.TAG,
  title: ObjectType.CHECKLIST,
};

type Point = readonly [question: string, answer: string];

const group = (id: string, name: string, questions: readonly string[]) => ({
  id,
  name,
  items: questions.map((question, index) => ({ id: index + 1, name: question })),
});

const variants = (yes: string, no: string, none: string) => [
  { id: 'yes', name: yes, color: 'states.verified' },
  { id: 'no', name: no, color: 'states.opened' },
  { id: 'none', name: none },
];

const form = (code: string, title: string, common: object, others: object): Item => ({
  id: idOf(`form ${code}`),
  type: ObjectType.FORM,
  code,
  title,
  scheme: {
    required: ['common'],
    order: ['common', ...Object.keys(others)],
    properties: { common, ...others },
  },
  tags: [checklistTag.id],
});

const scaffold = form(
  'scaffold-check',
  'Осмотр строительных лесов',
  {
    type: 'object',
    title: 'Что осматриваем',
    required: ['title'],
    properties: {
      title: { type: 'text', title: 'Леса', description: 'Например, фасад по оси А' },
      inspectedAt: { type: 'date', title: 'Дата осмотра' },
    },
  },
  {
    points: {
      type: 'checklist',
      title: 'Осмотр',
      groups: [
        group('base', 'Основание', [
          'Под стойками лежат доски',
          'Грунт утрамбован, вода отведена',
          'Стойки стоят по отвесу',
        ]),
        group('deck', 'Настил и ограждения', [
          'Щели в настиле не шире 5 мм',
          'Перила и бортовые доски на месте',
          'Лестницы закреплены',
        ]),
        group('anchors', 'Крепление к стене', ['Анкеры затянуты', 'Табличка с нагрузкой видна']),
      ],
      variants: variants('Да', 'Нет', 'Не нужно'),
    },
    remark: { type: 'textarea', title: 'Что исправить', rowsMin: 3 },
  },
);

const safetyWalk = form(
  'safety-walk',
  'Site safety walk',
  {
    type: 'object',
    title: 'Where',
    required: ['title'],
    properties: {
      title: { type: 'text', title: 'Area', description: 'Such as floor 3, east wing' },
      shift: {
        type: 'radio',
        title: 'Shift',
        oneOf: [
          { const: 'day', title: 'Day' },
          { const: 'night', title: 'Night' },
        ],
      },
    },
  },
  {
    points: {
      type: 'checklist',
      title: 'Points',
      groups: [
        group('access', 'Access', ['Walkways are clear', 'Stairs are lit', 'Openings are covered']),
        group('fire', 'Fire safety', ['Extinguishers are in place', 'Exits are free', 'Hot work has a permit']),
      ],
      variants: variants('Yes', 'No', 'N/A'),
    },
    remark: { type: 'textarea', title: 'To be put right', rowsMin: 3 },
  },
);

const instance = (
  { id, code }: Item,
  number: number,
  owner: string,
  common: { title: string; [field: string]: unknown },
  others: object,
): Item => ({
  id: idOf(`instance ${code as string} ${number}`),
  type: ObjectType.FORM_INSTANCE,
  formId: id,
  title: common.title,
  data: { common, ...others },
  metadata: {},
  owner,
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: START + number * DAY_MS,
});

const answers = (...given: readonly Point[]) => Object.fromEntries(given);

const SCAFFOLDS: readonly [title: string, answers: object, remark?: string][] = [
  ['Фасад по оси А, корпус 1', answers(['base.1', 'yes'], ['base.2', 'yes'], ['base.3', 'yes'], ['deck.1', 'yes'])],
  [
    'Фасад по оси Г, корпус 1',
    answers(['base.1', 'yes'], ['base.2', 'no'], ['deck.2', 'no']),
    'Отвести воду от стоек, вернуть бортовую доску на третьем ярусе.',
  ],
  ['Лестничная клетка Л1, корпус 2', answers(['base.1', 'none'], ['deck.3', 'yes'])],
  ['Въезд в паркинг', answers(['anchors.1', 'yes'], ['anchors.2', 'yes'])],
];

const WALKS: readonly [title: string, shift: string, answers: object, remark?: string][] = [
  ['Floor 1, lobby', 'day', answers(['access.1', 'yes'], ['access.2', 'yes'], ['fire.1', 'yes'])],
  ['Floor 3, east wing', 'night', answers(['access.2', 'no'], ['fire.2', 'yes']), 'Two lamps are out at stair B.'],
  ['Roof, tower A', 'day', answers(['access.3', 'yes'], ['fire.3', 'yes'])],
];

export const checklists: Item[] = [
  checklistTag,
  scaffold,
  safetyWalk,
  ...SCAFFOLDS.map(([title, points, remark], index) =>
    instance(
      scaffold,
      index,
      petrov!,
      { title, inspectedAt: START + index * DAY_MS },
      { points, ...(remark && { remark }) },
    ),
  ),
  ...WALKS.map(([title, shift, points, remark], index) =>
    instance(safetyWalk, index, index % 2 ? nair! : clarke!, { title, shift }, { points, ...(remark && { remark }) }),
  ),
];
