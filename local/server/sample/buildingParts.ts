import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';

const START = Date.UTC(2026, 7, 3, 6);

/** What the building consists of: houses, their floors, and the rooms on them. */
export const partForm: Item = {
  id: idOf('form building-part'),
  type: ObjectType.FORM,
  code: 'building-part',
  title: 'Часть здания',
  tags: [],
  scheme: {
    required: ['name'],
    properties: {
      name: { type: 'text', title: 'Название' },
      area: { type: 'number', title: 'Площадь, м²', minimum: 1 },
      acceptedDate: { type: 'date', title: 'Принято' },
    },
  },
};

type Kind = 'house' | 'floor' | 'room';

const part = (kind: Kind, name: string, area: number, parent?: Item): Item => ({
  id: idOf(`part ${parent?.id ?? ''} ${name}`),
  type: ObjectType.FORM_INSTANCE,
  formId: partForm.id,
  title: name,
  ...(parent && { parentId: parent.id }),
  data: { name, area },
  metadata: { kind },
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: START,
});

const ROOMS: readonly [name: string, area: number][] = [
  ['Квартира 1', 54],
  ['Квартира 2', 38],
  ['Лифтовой холл', 12],
];
/** Four pages. */
const OFFICES = Array.from({ length: 40 }, (_, index): [string, number] => [
  `Кабинет ${301 + index}`,
  18 + (index % 4),
]);

const HOUSES: readonly [name: string, floors: number][] = [
  ['Корпус 1', 14],
  ['Корпус 2', 5],
  ['Подземный паркинг', 2],
];

export const buildingParts: Item[] = HOUSES.flatMap(([houseName, count]) => {
  const house = part('house', houseName, count * 640);
  const floors = Array.from({ length: count }, (_, index) => {
    const floor = part('floor', `${index + 1} этаж`, 640, house);
    const rooms = houseName === 'Корпус 2' && index === 2 ? OFFICES : ROOMS;
    return [floor, ...(count > 2 ? rooms.map(([name, area]) => part('room', name, area, floor)) : [])];
  });
  return [house, ...floors.flat()];
});
