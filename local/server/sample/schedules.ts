/*
 * Turns nested tables of names and lengths into dated schedule tasks for six projects, and adds a
 * few comments to them. `schedule` sums the lengths to find the starting day, then `add` walks the
 * lines depth first and moves one shared `day` forward at each line with a length of its own.
 * Percentages come back up the same recursion, so a summing line is rated after its parts. The
 * comments look their tasks up by position, so `scheduleTasks` has to be built before them.
 */
import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';
import { projects } from './places.ts';

const DAY_MS = 86_400_000;
const [, orlova, petrov, clarke] = users.map(({ id }) => id);
const today = new Date().setHours(0, 0, 0, 0);

/** A line of a schedule: its length in days, or the lines that it sums up. */
type Line = [name: string, content: number | Line[]];

/**
 * Both ends count: from 10 to 12 gives three lines.
 */
const floors = (from: number, to: number, toLine: (floor: number) => Line): Line[] =>
  Array.from({ length: to - from + 1 }, (_, index) => toLine(from + index));

/**
 * Serves two projects with different shares done; their ids stay apart because they contain the
 * project's id.
 */
const section: Line[] = [
  [
    'Монолитный каркас',
    [
      ...floors(1, 9, (floor): Line => [`Перекрытие ${floor} этажа`, 9]),
      ...floors(10, 12, (floor): Line => [
        `Перекрытие ${floor} этажа`,
        [
          ['Опалубка', 3],
          ['Армирование', 4],
          ['Бетонирование', 2],
        ],
      ]),
    ],
  ],
  [
    'Внутренняя отделка',
    [
      ['Штукатурка стен', 21],
      ['Стяжка полов', 18],
      ['Плитка в санузлах', 16],
      ['Двери и наличники', 12],
    ],
  ],
  [
    'Инженерные системы',
    [
      ['Отопление', 20],
      ['Водопровод и канализация', 18],
      ['Электроснабжение', 24],
      ['Слаботочные сети', 10],
    ],
  ],
];

const house: Line[] = [
  [
    'Инженерные сети',
    [
      ['Стояки отопления', 20],
      ['Водоснабжение и канализация', 24],
      ['Электроснабжение', 28],
      ['Пожарная сигнализация', 14],
    ],
  ],
  [
    'Фасад',
    [
      ['Утепление', 30],
      ['Навесные кассеты', 34],
      [
        'Витражи',
        [
          ['Монтаж стоек', 12],
          ['Остекление & герметизация', 15],
        ],
      ],
    ],
  ],
  [
    'Кровля',
    [
      ['Пароизоляция', 5],
      ['Разуклонка', 8],
      ['Наплавляемый ковёр', 11],
      ['Примыкания и парапеты', 6],
      ['Молниезащита', 4],
    ],
  ],
  ['Лифты', 45],
];

const parking: Line[] = [
  [
    'Земляные работы',
    [
      ['Ограждение котлована', 18],
      ['Выемка грунта', 25],
      ['Водопонижение', 60],
    ],
  ],
  [
    'Фундаментная плита',
    [
      ['Бетонная подготовка', 6],
      ['Гидроизоляция', 10],
      ...floors(1, 4, (part): Line => [
        `Захватка ${part}`,
        [
          ['Армирование', 9],
          ['Бетонирование', 3],
        ],
      ]),
    ],
  ],
  ['Рампа', 20],
  ['Разметка и знаки', 5],
];

const quay: Line[] = [
  [
    'Groundworks',
    [
      ['Site set-up and hoarding', 12],
      ['Piling, tower A', 30],
      ['Piling, tower B', 34],
      ['Basement slab', 21],
    ],
  ],
  [
    'Superstructure',
    [
      ['Core walls', 45],
      ['Steel frame', 60],
      ['Metal decking', 38],
      ['Fire protection of steel', 25],
    ],
  ],
  [
    'Envelope',
    [
      ['Curtain wall, south', 40],
      ['Curtain wall, north', 40],
      ['Roof membrane', 15],
    ],
  ],
  [
    'External works',
    [
      ['Paving', 20],
      ['Quay wall railing', 12],
      ['Planting', 9],
      ['Street lighting', 8],
    ],
  ],
  ['Handover', 10],
];

const fitOut: Line[] = [
  [
    'Partitions',
    floors(1, 10, (floor): Line => [
      `Floor ${floor}`,
      floor < 9
        ? 6
        : [
            ['Studwork', 3],
            ['Boarding', 3],
          ],
    ]),
  ],
  [
    'Services',
    [
      ['Sprinklers', 30],
      ['Ductwork', 34],
      ['Cable trays', 22],
      ['Lighting', 18],
    ],
  ],
  [
    'Washrooms',
    [
      ['Tiling', 15],
      ['Sanitary ware', 8],
      ['Cubicles', 6],
      ['Mirrors and fittings', 4],
    ],
  ],
  ['Ceilings', 26],
  ['Snagging', 14],
];

/**
 * Lines that ended this many days ago or earlier lose nothing, so old work counts as done.
 */
const LATE_DAYS = 60;

/** Some of the tasks that should have ended lately are late, so that every schedule has overdue ones. */
const percentAt = (start: number, finish: number, index: number): number => {
  // Negative before the start and above 100 after the finish; the return line brings both into
  // range. A line of 20 days that began 10 days ago gives 50, or 20 if late. A length of zero
  // would divide by zero.
  const planned = Math.round((100 * (today - start)) / (finish - start));
  // `index` counts all lines of the schedule from 1, summing ones included. A late line that ended
  // 5 days ago stays at 70.
  const isLate = index % 3 === 0 && today - finish < LATE_DAYS * DAY_MS;
  return Math.max(0, Math.min(100, planned) - (isLate ? 30 : 0));
};

/** Lays the lines one after another, so that today falls on the given share of the whole time. */
function schedule(project: Item, lines: Line[], shareDone: number): Item[] {
  const lengthOf = ([, content]: Line): number =>
    typeof content === 'number' ? content : content.reduce((sum, line) => sum + lengthOf(line), 0);
  const wholeDays = lines.reduce((sum, line) => sum + lengthOf(line), 0);
  let day = today - Math.round(wholeDays * shareDone) * DAY_MS;
  const items: Item[] = [];

  /** Returns how much of the line is done. */
  const add = (parent: Item, line: Line, outlinePosition: string): number => {
    const [name, content] = line;
    // Read before the parts move `day`, so a summing line starts with its first part.
    const start = day;
    const item: Item = {
      id: idOf(`schedule ${project.id} ${outlinePosition}`),
      type: 'mspTask',
      ancestry: entityPath(parent),
      owner: orlova,
      name,
      outlinePosition,
      // A few have changed since the last synchronisation.
      modifiedDate: today - (items.length % 9 === 4 ? 1 : 12) * DAY_MS,
    };
    // Pushed before its parts, so a parent precedes them in the list; dates and percentage are
    // filled in later on the same object. `push` returns the new length, hence an index from 1.
    const index = items.push(item);
    let percentComplete: number;
    if (typeof content === 'number') {
      day += content * DAY_MS;
      percentComplete = percentAt(start, day, index);
    } else {
      const done = content.map((part, number) => add(item, part, `${outlinePosition}.${number + 1}`) * lengthOf(part));
      percentComplete = Math.round(done.reduce((sum, share) => sum + share) / lengthOf(line));
    }
    // `day` is now the midnight after the last day, so half a day less is noon of the last day
    // itself.
    Object.assign(item, { start, finish: day - DAY_MS / 2, percentComplete });
    return percentComplete;
  };
  lines.forEach((line, number) => add(project, line, `${number + 1}`));
  return items;
}

const schedules = [
  schedule(projects.sectionA, section, 0.35),
  schedule(projects.sectionB, section, 0.6),
  schedule(projects.house2, house, 0.4),
  schedule(projects.parking, parking, 0.7),
  schedule(projects.quay, quay, 0.5),
  schedule(projects.floors, fitOut, 0.3),
];

export const scheduleTasks = schedules.flat();

/** Finds a line of the project's schedule by its position: "1.10". */
export const findScheduleTask = (project: Item, position: string): Item =>
  scheduleTasks.find(({ id }) => id === idOf(`schedule ${project.id} ${position}`))!;

const comment = (project: Item, position: string, owner: string | undefined, text: string, hoursAgo: number): Item => {
  // Positions follow the tables: a line inserted above `Захватка 1` in its group would leave the
  // comment on 2.3 of the parking with another task. A position that no line has makes `task.id`
  // throw.
  const task = findScheduleTask(project, position);
  return {
    id: idOf(`comment ${task.id} ${text}`),
    type: 'comment',
    ancestry: entityPath(task),
    owner,
    createdDate: Date.now() - hoursAgo * 3_600_000,
    text,
  };
};

export const scheduleComments = [
  comment(projects.sectionA, '1.10', petrov, 'Бетон привезут в четверг, к пятнице закроем захватку.', 30),
  comment(projects.sectionA, '1.10', orlova, 'Хорошо. Заявку на насос я подала.', 26),
  comment(projects.parking, '2.3', clarke, 'Reinforcement of bay 1 is accepted.', 50),
  comment(projects.quay, '2.2', clarke, 'Bolts on level 7 still have to be torqued.', 8),
];
