import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { collection, value } from './dictionaries.ts';
import { choice, hooksOf } from './forms.ts';
import { idOf } from './idOf.ts';
import { makeInspectionHooks } from './inspectionHooks.ts';
import { users } from './people.ts';

const MINUTE_MS = 60_000;

const DAY_MS = 24 * 60 * MINUTE_MS;

const STATUSES = 'inspection_statuses';

const status = (name: string, icon: string, color: string, fields: object = {}) =>
  value(STATUSES, name, { icon, color, ...fields });

const opened = status('Новая', 'Status0', 'states.opened', { default: true });
const planned = status('Назначена', 'Status50', 'states.completed');
const accepted = status('Принята', 'Status100', 'states.verified');
const rejected = status('Отклонена', 'Error', 'grey.600');

const form: Item = {
  id: idOf('form inspection-request'),
  type: ObjectType.FORM,
  code: 'inspection-request',
  title: 'Заявка на проверку',
  scheme: {
    required: ['work', 'reviewers'],
    properties: {
      work: { type: 'text', title: 'Что проверить', minLength: 3 },
      kind: {
        type: 'select',
        title: 'Вид проверки',
        oneOf: [
          choice('hidden', 'Скрытые работы'),
          choice('material', 'Материалы'),
          choice('test', 'Испытание'),
          choice('final', 'Приёмка'),
        ],
      },
      place: { type: 'dictionary', dictionaryName: 'places', isTree: true, title: 'Место работ' },
      startsAt: { type: 'datetime', title: 'Начало проверки' },
      endsAt: { type: 'datetime', title: 'Конец проверки' },
      reviewers: { type: 'user', multiple: true, title: 'Проверяющие' },
      details: { type: 'textarea', title: 'Подробности', rowsMin: 3 },
      photos: { type: 'attachments', title: 'Фотографии' },
      answer: { type: 'textarea', title: 'Ответ проверяющего', rowsMin: 2 },
      reason: { type: 'textarea', title: 'Причина отклонения', hidden: true, rowsMin: 2 },
    },
  },
  tags: [],
};

const requestType: Item = {
  id: idOf('inspection request type'),
  type: ObjectType.INSPECTION_REQUEST_TYPE,
  title: 'Проверка на площадке',
  formId: form.id,
  directusCollectionName: STATUSES,
  createdDate: Date.UTC(2026, 0, 12),
};

const idsOf = (names: string) =>
  names.split(' ').map((name) => users.find(({ email }) => String(email).startsWith(`${name}@`))!.id);

/** The day is counted from today; a request without it has no time yet. */
type Request = [work: string, details: string, owner: string, reviewers: string, day?: number, hour?: number];

const [NEW, PLANNED, ACCEPTED, REJECTED] = [opened, planned, accepted, rejected];

const REQUESTS: readonly [typeof opened, readonly Request[]][] = [
  [
    NEW,
    [
      ['Армирование стен 3 этажа', 'Оси 1–4, до установки второго щита.', 'petrov', 'clarke', 1, 9],
      ['Cable trays in riser 2', 'Floors 1 to 4, before the ceiling is closed.', 'nair', 'clarke', 1, 10.5],
      ['Гидроизоляция приямка', 'Два слоя, примыкания открыты.', 'petrov', 'clarke gromov', 1, 14],
      ['Анкеровка выпусков колонн', 'Захватка 2, ряд Б.', 'petrov', 'clarke', 2, 9.5],
      ['Earthing of the roof plant', 'Resistance protocol is attached to the request.', 'nair', 'clarke', 2, 13],
      ['Опалубка перекрытия над 3 этажом', 'Отметки сняты геодезистом.', 'volkov', 'orlova', 3, 10],
      ['Кладка перегородок 1 этажа', 'Осмотреть перевязку и армирование.', 'volkov', 'orlova gromov'],
      ['Smoke detectors, floor 2', 'Loop 3 is ready for a test.', 'nair', 'clarke'],
      ['Стяжка пола & уклоны в санузлах', 'Уклон к трапам 1,5 %.', 'petrov', 'orlova'],
    ],
  ],
  [
    PLANNED,
    [
      ['Сварные швы косоуров', 'Лестница Л1, визуально и ультразвуком.', 'petrov', 'clarke', 0, 9],
      ['Distribution board DB-3', 'Labels, torque marks, insulation test.', 'nair', 'clarke', 0, 11],
      ['Опрессовка стояков отопления', 'Давление 1,0 МПа, выдержка 30 минут.', 'alekseev', 'clarke orlova', 0, 13.5],
      ['Утеплитель вентфасада', 'Восточный фасад, ярусы 1–3.', 'volkov', 'clarke', 0, 15.5],
      ['Fire stopping at grid C/4', 'Both sides of the wall are accessible.', 'nair', 'clarke', 1, 16],
      ['Арматура фундаментной плиты, захватка 3', 'Фиксаторы и защитный слой.', 'petrov', 'clarke gromov', 2, 11],
      ['Воздуховоды в паркинге', 'Герметичность участка В2.', 'alekseev', 'clarke', 2, 15],
      ['Закладные детали лифтовой шахты', 'Сверить с исполнительной схемой.', 'petrov', 'orlova', 4, 9],
      ['Emergency lighting, car park', 'Three-hour discharge, log is on site.', 'nair', 'clarke', 4, 12],
    ],
  ],
  [
    ACCEPTED,
    [
      ['Армирование стен 2 этажа', 'Оси 4–8.', 'petrov', 'clarke', -1, 9],
      ['Гидроизоляция фундамента, ось А', 'Перед обратной засыпкой.', 'petrov', 'clarke gromov', -1, 11],
      ['Grounding loop, north side', 'Below 4 ohms at all points.', 'nair', 'clarke', -1, 14],
      ['Кубы бетона, 28 суток', 'Партия № 14, B25.', 'osipova', 'clarke', -2, 10],
      ['Болтовые соединения навеса', 'Момент затяжки 420 Н·м.', 'volkov', 'orlova', -3, 15],
      ['Cable route to the substation', 'Warning tape and sand bed.', 'nair', 'clarke', -4, 9.5],
      ['Швы наружных панелей', 'Герметик и утеплитель.', 'volkov', 'orlova', -6, 13],
    ],
  ],
  [
    REJECTED,
    [
      ['Кирпич лицевой, партия 3', 'Проверить по образцу.', 'volkov', 'orlova', -1, 16],
      ['Sprinkler heads, floor 1', 'Spacing as on sheet FP-12.', 'nair', 'clarke', -2, 14],
      ['Арматура лестничного марша ЛМ-2', 'Перед бетонированием.', 'petrov', 'clarke', -3, 9],
      ['Окна 2 этажа', 'Монтажный шов, западный фасад.', 'volkov', 'orlova gromov', -5, 11],
      ['Плитка в холле', 'Ровность и затирка.', 'petrov', 'orlova'],
    ],
  ],
];

const REASONS: Readonly<Record<string, string>> = {
  volkov: 'Отклонения больше допустимых, переделать.',
  petrov: 'Не готово к осмотру: нет доступа.',
  nair: 'The heads are painted over.',
};

/** The site's working hours are those of the computer that runs it. */
function timeOf(now: number, day: number, hour: number): number {
  const midnight = new Date(now);
  midnight.setHours(0, 0, 0, 0);
  midnight.setDate(midnight.getDate() + day);
  return midnight.setHours(Math.floor(hour), (hour % 1) * 60);
}

interface DatedRequest {
  state: typeof opened;
  request: Request;
  startTime?: number;
  createdDate: number;
}

/** People ask some days before the inspection. */
function date(state: typeof opened, request: Request, now: number, index: number): DatedRequest {
  const [, , , , day, hour = 9] = request;
  const startTime = day === undefined ? undefined : timeOf(now, day, hour);
  const latest = now - (index + 1) * 25 * MINUTE_MS;
  return {
    state,
    request,
    startTime,
    createdDate: Math.min(latest, (startTime ?? latest) - 2 * DAY_MS + index * MINUTE_MS),
  };
}

const LENGTHS_MS = [60, 45, 90, 30].map((minutes) => minutes * MINUTE_MS);

function makeRequest({ state, request, startTime, createdDate }: DatedRequest, index: number): Item[] {
  const number = index + 1;
  const [work, details, author, reviewerNames] = request;
  const [owner] = idsOf(author) as [string];
  const reviewers = idsOf(reviewerNames);
  const [id, formInstanceId, eventId] = ['request', 'instance', 'event'].map((each) =>
    idOf(`inspection ${each} ${number}`),
  ) as [string, string, string];
  const times = startTime && { startTime, endTime: startTime + LENGTHS_MS[number % LENGTHS_MS.length]! };
  const followed = { reviewers, ...(times && { startsAt: times.startTime, endsAt: times.endTime }) };
  const isOwner = (thing: string) => ({ [`${owner}_${thing}`]: { OWNER: true } });
  const isRelated = { [`${id}_${eventId}`]: { RELATED_TO: true } };
  const common = { owner, createdDate };
  const booked: Item = {
    ...common,
    ...times,
    id: eventId,
    type: ObjectType.CALENDAR_EVENT,
    comment: `${work}\n${details}`,
    assignedTo: reviewers,
    relationsData: { ...isOwner(eventId), ...isRelated },
  };
  const filled: Item = {
    ...common,
    id: formInstanceId,
    type: ObjectType.FORM_INSTANCE,
    formId: form.id,
    title: work,
    data: { work, kind: 'hidden', details, ...followed, ...(state === REJECTED && { reason: REASONS[author] }) },
    metadata: { followed },
    reviewers: [],
    isArchived: false,
    relationsData: {},
  };
  const asked: Item = {
    ...common,
    ...times,
    id,
    type: ObjectType.INSPECTION_REQUEST,
    numberplate: String(number),
    status: state.id,
    title: work,
    description: details,
    reviewers,
    assignedTo: reviewers,
    formInstanceId,
    typeId: requestType.id,
    updatedDate: createdDate,
    relationsData: { ...isOwner(id), ...(times && isRelated) },
    ...(times && { calendarEventId: eventId }),
    isArchived: false,
  };
  return times ? [filled, booked, asked] : [filled, asked];
}

const BUSY_ROUNDS = 10;

/** Requests around today. On a busy site the same works come again on other floors, week after week. */
export function makeInspections(isBusy: boolean): Item[] {
  const now = Date.now();
  const sample = REQUESTS.flatMap(([state, requests]) => requests.map((request) => [state, request] as const));
  const rounds = Array.from({ length: isBusy ? BUSY_ROUNDS : 1 }, (_, round) =>
    sample.map(([state, [work, details, owner, reviewers, day, hour]], index) => {
      const title = round ? `${work} (${round + 1})` : work;
      const request: Request = [title, details, owner, reviewers, day, hour];
      return date(state, request, now - round * 7 * DAY_MS, index);
    }),
  );
  const requests = rounds.flat().toSorted((a, b) => a.createdDate - b.createdDate);
  return [
    collection(STATUSES, 'Статусы заявок', [opened, planned, accepted, rejected]),
    form,
    ...hooksOf(form, makeInspectionHooks(accepted.id, rejected.id)),
    requestType,
    ...requests.flatMap(makeRequest),
  ];
}
