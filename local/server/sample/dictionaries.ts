import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';

export interface DictionaryValue {
  id: string;
  name: string;
  parent_id: string | null;
  isFolder: boolean;
  [field: string]: unknown;
}

/** A collection of the content store, with its values. */
export interface Collection extends Item {
  meta: { hidden: boolean; system: boolean; note: string; template?: string };
  values: DictionaryValue[];
}

export const collection = (
  id: string,
  note: string,
  values: DictionaryValue[],
  meta: Partial<Collection['meta']> = {},
): Collection => ({ id, type: 'dictionary', values, meta: { hidden: false, system: false, note, ...meta } });

export const value = (dictionary: string, name: string, fields: Partial<DictionaryValue> = {}): DictionaryValue => ({
  id: idOf(`${dictionary} ${fields.parent_id ?? ''} ${name}`),
  name,
  parent_id: null,
  isFolder: false,
  ...fields,
});

/** Three pages of a list. */
const MATERIALS: readonly [unit: string, ...names: string[]][] = [
  ['м³', 'Бетон B25 F150 W6', 'Бетон B30 F200 W8', 'Песок карьерный', 'Раствор М150', 'Щебень гранитный 5–20'],
  ['т', 'Арматура А240, 8 мм', 'Арматура А500С, 12 мм', 'Арматура А500С, 16 мм', 'Арматура А500С, 25 мм'],
  ['т', 'Проволока вязальная', 'Цемент ЦЕМ I 42,5', 'Швеллер 16П', 'Уголок 63×63×5', 'Балка двутавровая 20Ш1'],
  ['шт.', 'Блок газобетонный D500', 'Кирпич полнотелый М150', 'Кирпич лицевой', 'Перемычка 2ПБ 16-2', 'Дверь EI 60'],
  ['шт.', 'Блок оконный 1500×1800', 'Люк ревизионный', 'Фиксатор арматуры «стульчик»', 'Фиксатор «звёздочка»'],
  [
    'м²',
    'Гидроизоляция рулонная',
    'Мембрана ПВХ',
    'Плёнка полиэтиленовая',
    'Сетка сварная 100×100',
    'Фанера ламинированная',
  ],
  [
    'м²',
    'Гипсокартон влагостойкий',
    'Керамогранит 600×600',
    'Минвата фасадная',
    'Пенополистирол 100 мм',
    'Стеклосетка',
  ],
  ['м', 'Кабель ВВГнг 3×2,5', 'Кабель ВВГнг 5×4', 'Лоток кабельный 200 мм', 'Труба ПНД 32', 'Труба стальная 57×3,5'],
  ['кг', 'Грунтовка глубокая', 'Клей плиточный', 'Краска фасадная', 'Смазка для опалубки', 'Шпаклёвка финишная'],
  ['кг', 'Герметик полиуретановый', 'Добавка противоморозная'],
];

const materials = MATERIALS.flatMap(([unit, ...names]) => names.map((name) => value('materials', name, { unit })));

const HOUSES = ['Корпус 1', 'Корпус 2', 'Подземный паркинг'];
const FLOORS = ['Фундаментная плита', '1 этаж', '2 этаж', '3 этаж'];
const AREAS = ['Оси 1–4 / А–Г', 'Оси 4–8 / А–Г', 'Лестница Л1'];

const places = HOUSES.flatMap((houseName) => {
  const house = value('places', houseName, { isFolder: true, path: houseName });
  const floors = FLOORS.flatMap((floorName) => {
    const path = `${houseName}, ${floorName}`;
    const floor = value('places', floorName, { isFolder: true, parent_id: house.id, path });
    return [floor, ...AREAS.map((name) => value('places', name, { parent_id: floor.id, path: `${path}, ${name}` }))];
  });
  return [house, ...floors];
});

export const dictionaries: Collection[] = [
  collection('materials', 'Материалы', materials, { template: '${name}, ${unit}' }),
  collection('places', 'Места работ', places, { template: '${path}' }),
  collection('price_codes', 'Шифры расценок', [value('price_codes', '06-01-001')], { hidden: true }),
];

/** The id of a value, for sample data that refers to it. */
export function valueOf(dictionary: string, ...path: string[]): string {
  const values = dictionaries.find(({ id }) => id === dictionary)!.values;
  const found = path.reduce<DictionaryValue | undefined>(
    (parent, name) => values.find((each) => each.name === name && each.parent_id === (parent?.id ?? null)),
    undefined,
  );
  return found!.id;
}
