/*
 * Builds a sample inspection form, the hooks that belong to it and its filled-in remarks. The
 * remarks combine up to five floors with the flattened `DEFECTS`; a running number then picks
 * author, crew, state and creation time, so nothing is random. Hooks and remarks point to the form
 * by its id. The values of severity and status are spelled out in the form, the hook texts and the
 * data, and have to agree.
 */
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { buildingParts } from './buildingParts.ts';
import { daysAgo } from './daysAgo.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';

const DAY_MS = 24 * 3_600_000;
const START = daysAgo(40, 6);

const choice = (value: string, title: string, color: string) => ({ const: value, title, color });

/** The view from which the floor of a remark is chosen. */
export const FLOORS_VIEW_ID = idOf('view floors');

export const remarkForm: Item = {
  id: idOf('form remark'),
  type: ObjectType.FORM,
  code: 'remark',
  title: 'Замечание стройконтроля',
  tags: [],
  scheme: {
    required: ['what', 'severity'],
    properties: {
      what: { type: 'text', title: 'Что не так' },
      floor: { type: 'view', viewId: FLOORS_VIEW_ID, fields: ['title'], title: 'Этаж' },
      severity: {
        type: 'buttonSwitcher',
        title: 'Значимость',
        enum: ['critical', 'major', 'minor'],
        enumNames: ['Критично', 'Существенно', 'Мелочь'],
      },
      status: {
        type: 'radio',
        title: 'Состояние',
        oneOf: [
          choice('opened', 'Открыто', 'states.opened'),
          choice('completed', 'Устранено', 'states.completed'),
          choice('verified', 'Проверено', 'states.verified'),
        ],
      },
      dueDate: { type: 'date', title: 'Устранить до' },
      responsible: { type: 'user', title: 'Устраняет', multiple: true },
      comment: { type: 'textarea', title: 'Примечание', rowsMin: 3 },
    },
  },
};

/**
 * The functions are kept as source text, so the compiler checks only their names, and `_` has to
 * exist where they run. In `onCreate` the given status is a list whose first entry counts; without
 * one the remark is `opened`. `item.data` is spread last, so its values win over the initial ones.
 */
const HOOKS: Partial<Record<HOOK_TYPE, string>> = {
  onCreate: `({ item, initData }) => {
  const { title: what, data: { floor, status, severity = 'minor' } = {} } = initData || {};
  return { ...item, data: { what, floor, status: _.first(status) || 'opened', severity, ...item.data } };
}`,
  onChange: `({ item }) => ({ ...item, title: item.data.what })`,
  canDelete: `({ item }) => item.data.status !== 'verified'`,
};

const hooks = Object.entries(HOOKS).map(([hookType, text]): Item => ({
  id: idOf(`hook remark ${hookType}`),
  type: ObjectType.HOOK,
  title: `remark: ${hookType}`,
  function: text,
  hookType,
  form: remarkForm.id,
  tags: [],
}));

type Severity = 'critical' | 'major' | 'minor';

const DEFECTS: readonly [severity: Severity, ...what: string[]][] = [
  ['critical', 'Оголена арматура плиты', 'Трещина в несущей стене', 'Нет ограждения у проёма'],
  ['major', 'Раковины в бетоне колонны', 'Стена отклонена от вертикали на 18 мм', 'Не заделан стык перегородки'],
  ['major', 'Протечка стояка', 'Кабель проложен без гофры', 'Нет огнезащиты у прохода труб', 'Прогиб лотка'],
  ['minor', 'Скол на откосе', 'Потёки краски на двери', 'Не убран строительный мусор', 'Царапины на стекле'],
  ['minor', 'Плитка уложена с перепадом', 'Не закреплён плинтус', 'Пятно на потолке', 'Нет заглушки на розетке'],
  ['major', 'Не проверена гидроизоляция', 'Слабая тяга в вентиляции'],
];

const floors = buildingParts.filter(({ metadata }) => (metadata as { kind: string }).kind === 'floor').slice(0, 5);
/**
 * Looks people up by the part of the email before `@`, in the order of the arguments. An unknown
 * name throws while the module loads, since `.id` is then read from undefined.
 */
const named = (...emails: string[]) =>
  emails.map((email) => users.find((user) => (user.email as string).startsWith(`${email}@`))!.id);
const CREWS = [named('petrov', 'volkov'), named('nair'), named('alekseev', 'denisov', 'tarasov'), named('zhukov')];
const AUTHORS = named('orlova', 'clarke', 'gromov');
/**
 * `opened` stands twice, so half of the remarks are open. The step of 7 used below still visits
 * all four entries: numbers 0, 1, 2 and 3 give opened, verified, completed and opened.
 */
const STATES = ['opened', 'opened', 'completed', 'verified'];

const defects = DEFECTS.flatMap(([severity, ...texts]) => texts.map((what) => ({ severity, what })));

/** A hundred: twenty kinds of defect on five floors. */
const remarks = floors.flatMap(({ id, title }, floorIndex) =>
  defects.map(({ severity, what }, index): Item => {
    // Runs on through the floors: the third defect on the second floor gets 1 * 20 + 2 = 22. The
    // id uses this number, while `metadata` stores one more, 23.
    const number = floorIndex * defects.length + index;
    // One remark every 9.6 hours: number 99 comes 39.6 days after `START`.
    const createdDate = START + number * 0.4 * DAY_MS;
    // Critical remarks are due after 2 days instead of 14 and also get a comment and an order; for
    // the others `false` is spread, which adds no key.
    return {
      id: idOf(`remark ${number}`),
      type: ObjectType.FORM_INSTANCE,
      formId: remarkForm.id,
      title: what,
      owner: AUTHORS[number % AUTHORS.length],
      data: {
        what,
        floor: [{ id, title }],
        severity,
        status: STATES[(number * 7) % STATES.length],
        dueDate: createdDate + (severity === 'critical' ? 2 : 14) * DAY_MS,
        responsible: CREWS[number % CREWS.length],
        ...(severity === 'critical' && { comment: 'Работы на участке остановлены до устранения.' }),
      },
      metadata: {
        number: number + 1,
        ...(severity === 'critical' && { order: `files/Предписание № ${number + 1}.pdf` }),
      },
      reviewers: [],
      isArchived: false,
      relationsData: {},
      createdDate,
    };
  }),
);

export const remarkItems: Item[] = [remarkForm, ...hooks, ...remarks];
