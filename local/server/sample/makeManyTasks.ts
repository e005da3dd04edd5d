import { building } from '../../sheets/drawings/building.ts';
import { sheetKinds } from '../../sheets/sheetKinds.ts';
import type { Item } from '../state/Item.ts';
import { users } from './people.ts';
import { otherSites, projects, sheets } from './places.ts';
import { categories } from './references.ts';
import type { SitePicture } from './sitePictures.ts';
import { makeTask, type Sketch } from './tasks.ts';

const COUNT = 3000;
const COUNT_ON_OTHER_SITES = 240;
const DAYS = 420;
/** Between the axes of a sheet. */
const BAYS = 6;

const [admin, orlova, petrov, clarke, , nair, kuznetsov] = users.map(({ id }) => id as string);

interface Finding {
  category: Item;
  titles: string[];
  repair: string;
}

interface Language {
  findings: Finding[];
  rooms: string[];
  owners: string[];
  contractor: string;
  /** The contractor of the tasks that are more than 300 days old. */
  former: string;
  asks: string[];
  answers: string[];
  photo: string;
  at: (floor: number, axis: number) => string;
}

const russian: Language = {
  findings: [
    {
      category: categories.concrete,
      titles: [
        'Раковины на поверхности стены',
        'Оголение арматуры по низу плиты',
        'Наплыв бетона в рабочем шве',
        'Усадочная трещина в перекрытии',
        'Закладная деталь смещена на 40 мм',
        'Не срезаны выпуски арматуры',
      ],
      repair: 'Зачистить до плотного бетона и заделать ремонтным составом.',
    },
    {
      category: categories.plaster,
      titles: [
        'Отслоение штукатурки',
        'Трещина на откосе окна',
        'Отклонение стены от вертикали 8 мм на 2 м',
        'Не заделана штроба под кабель',
        'Пятна на окрашенной стене',
        'Не оштукатурено за радиатором',
      ],
      repair: 'Снять слабый слой, загрунтовать, оштукатурить заново по сетке.',
    },
    {
      category: categories.floors,
      titles: [
        'Стяжка отошла от основания',
        'Перепад между плитками 2 мм',
        'Не заполнены швы плитки',
        'Нет деформационного шва в дверном проёме',
        'Скол керамогранита',
        'Просвет под рейкой 6 мм',
      ],
      repair: 'Вскрыть участок, выровнять основание и уложить покрытие заново.',
    },
    {
      category: categories.plumbing,
      titles: [
        'Подтёк на резьбе запорного крана',
        'Стояк проходит через перекрытие без гильзы',
        'Уклон канализации меньше проектного',
        'Радиатор установлен не по уровню',
        'Нет изоляции на трубе холодной воды',
        'Не закреплён отвод вентиляции',
      ],
      repair: 'Исправить по проекту и повторить испытание давлением.',
    },
    {
      category: categories.safety,
      titles: [
        'Проём в перекрытии не закрыт щитом',
        'Временный кабель лежит в воде',
        'Проход завален материалами',
        'Леса без бортовой доски',
        'Нет огнетушителя у поста сварки',
        'Не работает аварийное освещение',
      ],
      repair: 'Устранить до начала работ, участок закрыть для прохода.',
    },
  ],
  rooms: ['лифтовый холл', 'лестница Л-1', 'коридор', 'кухня', 'санузел', 'лоджия', 'электрощитовая', 'тамбур'],
  owners: [orlova!, orlova!, clarke!, admin!, petrov!],
  contractor: petrov!,
  former: kuznetsov!,
  asks: ['Прошу сообщить срок устранения.', 'Замечание повторное, в соседнем помещении то же самое.'],
  answers: ['Принято, бригада выйдет завтра.', 'Устранено, можно принимать.', 'Ждём материал, поставка в пятницу.'],
  photo: 'Фото',
  at: (floor, axis) => `${floor} этаж, оси ${axis}–${axis + 1}`,
};

const english: Language = {
  findings: [
    {
      category: categories.electrical,
      titles: [
        'Socket boxes out of line',
        'Cable tray not earthed',
        'Labels missing in the distribution board',
        'Light fitting hangs by its cable',
        'Conduit crushed behind the partition',
        'Spare ways left open in the panel',
      ],
      repair: 'Make good to the drawing and test the circuit again.',
    },
    {
      category: categories.plumbing,
      titles: [
        'Valve cannot be reached above the ceiling',
        'Pipe clamp missing',
        'No insulation on the chilled water pipe',
        'Drain falls the wrong way',
        'Sprinkler head painted over',
      ],
      repair: 'Refit to the drawing and repeat the pressure test.',
    },
    {
      category: categories.safety,
      titles: [
        'Fire stopping missing around the cables',
        'Exit sign hidden by the duct',
        'Floor opening left without a cover',
        'Walkway blocked by pallets',
        'Fire door does not close by itself',
      ],
      repair: 'Close the area off and put right before work goes on.',
    },
  ],
  rooms: ['lift lobby', 'stair 2', 'corridor', 'open office', 'plant room', 'kitchenette', 'server room'],
  owners: [clarke!, clarke!, orlova!, nair!],
  contractor: nair!,
  former: nair!,
  asks: ['When can this be done?', 'Same as on the floor below, please check them all.'],
  answers: ['The team is on it tomorrow.', 'Done, ready for inspection.', 'Waiting for parts until Friday.'],
  photo: 'Photo',
  at: (floor, axis) => `floor ${floor}, grid ${axis}–${axis + 1}`,
};

const places: [Item, Language][] = [
  ...[sheets.firstFloor, sheets.typicalFloor, sheets.slab, projects.sectionA, projects.sectionA].map(inRussian),
  ...[projects.sectionB, projects.sectionB, projects.house2, projects.house2, projects.parking].map(inRussian),
  ...[sheets.lighting, projects.floors, projects.quay].map((place): [Item, Language] => [place, english]),
];

const otherPlaces = Object.values(otherSites).flatMap((site) =>
  site.parts.map((part): [Item, Language] => [part, site === otherSites.mill ? english : russian]),
);

function inRussian(place: Item): [Item, Language] {
  return [place, russian];
}

/** What photos show of the findings; the others have any. */
const pictures = new Map<Item, SitePicture>([
  [categories.concrete, 'rebar'],
  [categories.plaster, 'crack'],
  [categories.floors, 'tiles'],
  [categories.plumbing, 'tray'],
  [categories.electrical, 'tray'],
]);

const floorsOfSheets = new Map([
  [sheets.firstFloor, 1],
  [sheets.slab, 1],
  [sheets.lighting, 3],
]);

/** Numbers from 0 to 1, the same in every run. */
function makeRandom(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** A year of findings: old ones are mostly done, new ones mostly open, and some have been forgotten. */
export function makeManyTasks(firstIndex: number): Item[] {
  const random = makeRandom(2024);
  const below = (limit: number) => Math.floor(random() * limit);
  const oneOf = <T>(values: readonly T[]) => values[below(values.length)]!;

  /** In one of the rooms that follow an axis, in units of the sheet. Two rooms meet in the middle of a bay. */
  function findSpot(axis: number): [number, number] {
    const { BAY, ROOM_DEPTH, CORRIDOR, LEFT, TOP } = building;
    const x = LEFT + (axis - 1) * BAY + oneOf([400, 4000]) + below(1600);
    const y = TOP + oneOf([0, ROOM_DEPTH + CORRIDOR]) + 1000 + below(ROOM_DEPTH - 1500);
    return [Math.round(x / sheetKinds.offices.mmPerUnit), Math.round(y / sheetKinds.offices.mmPerUnit)];
  }

  function sketchTask([at, language]: [Item, Language]): Sketch {
    const { category, titles, repair } = oneOf(language.findings);
    const isPinned = at.type === 'sheet';
    const axis = 1 + below(isPinned ? BAYS : 12);
    const location = language.at(floorsOfSheets.get(at) ?? 1 + below(16), axis);
    // The square makes recent tasks more frequent.
    const madeDaysAgo = 1 + Math.floor(random() ** 2 * DAYS);
    // Verified tasks have no pin, and those of half a year would hide a plan.
    const isDone = random() < Math.min(0.95, madeDaysAgo / (isPinned ? 15 : 60));
    const state = isDone ? (random() < (isPinned ? 0.95 : 0.8) ? 'verified' : 'completed') : 'opened';
    const contractor = madeDaysAgo > 300 ? language.former : language.contractor;
    const owner = oneOf(language.owners);
    return {
      at,
      title: `${oneOf(titles)}, ${oneOf(language.rooms)}`,
      state,
      owner,
      category,
      madeDaysAgo,
      doneAfterDays: 1 + below(25),
      assignUsers: random() < 0.85 ? [contractor] : [],
      due: random() < 0.8 ? 3 + below(21) - madeDaysAgo : undefined,
      point: isPinned ? findSpot(axis) : undefined,
      comments:
        random() < 0.2
          ? [
              [owner, oneOf(language.asks)],
              [contractor, oneOf(language.answers)],
            ]
          : [],
      picture: pictures.get(category),
      photos: random() < 0.25 ? [`${language.photo}-${1 + below(40)}`] : [],
      more: { location, proposal: random() < 0.5 ? repair : undefined, important: random() < 0.08 },
    };
  }
  return Array.from({ length: COUNT + COUNT_ON_OTHER_SITES }, (_, index) =>
    makeTask(sketchTask(oneOf(index < COUNT ? places : otherPlaces)), firstIndex + index),
  ).flat();
}
