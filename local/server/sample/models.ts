import { ObjectType } from '~/vocabulary/ObjectType';
import type { ModelBox, SampleModel } from '../../model-viewer/ModelBox.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';

export const EXPIRED_TOKEN = 'expired';

const STOREYS = [1, 2, 3];
const AXES = ['А', 'Б', 'В'];

const box = (name: string, at: ModelBox['at'], size: ModelBox['size']) => ({ name, at, size });
const numbered = (boxes: Omit<ModelBox, 'dbId'>[]): ModelBox[] =>
  boxes.map((each, index) => ({ dbId: index + 1, ...each }));

/** Three storeys of a frame: columns on a grid of axes, and a slab over each. */
const frame = STOREYS.flatMap((storey, level) => [
  ...AXES.flatMap((axis, row) =>
    [1, 2, 3].map((line, column) =>
      box(`Колонна ${axis}/${line}, ${storey} этаж`, [column * 6, row * 4, level * 3.3], [0.5, 0.5, 3]),
    ),
  ),
  box(`Плита перекрытия, ${storey} этаж`, [-0.5, -0.5, level * 3.3 + 3], [13.5, 9.5, 0.3]),
]);

const boilerRoom = [
  box('Boiler 1', [0, 0, 0], [3, 4, 3]),
  box('Boiler 2', [4.5, 0, 0], [3, 4, 3]),
  box('Expansion tank', [9.5, 0, 0], [1.5, 1.5, 4]),
  box('Flue', [3.3, 5, 0], [0.9, 0.9, 8]),
  box('Pump group', [9, 4, 0], [3, 2, 1]),
];

const facade = AXES.flatMap((axis, row) =>
  STOREYS.map((storey) => box(`Окно ${axis}, ${storey} этаж`, [row * 5, 0, storey * 3], [2, 0.1, 1.8])),
);

const DOCUMENTS: readonly [urn: string, filename: string, role: SampleModel['role'], boxes: typeof frame][] = [
  ['frame', 'Корпус 1. Каркас.ifc', '3d', frame],
  ['boiler-room', 'Boiler room, building 2.rvt', '3d', boilerRoom],
  ['facade', 'Фасад А–В.dwg', '2d', facade],
];

export const models: ReadonlyMap<string, SampleModel> = new Map(
  DOCUMENTS.map(([urn, , role, boxes]) => [urn, { role, boxes: numbered(boxes) }]),
);

const documents = DOCUMENTS.map(([urn, filename]): Item => ({
  id: idOf(`model ${urn}`),
  type: ObjectType.FORGE_DOCUMENT,
  filename,
  urn,
  token: urn === 'boiler-room' ? EXPIRED_TOKEN : `token of ${urn}`,
}));

const defect: Item = {
  id: idOf('form model-defect'),
  type: ObjectType.FORM,
  code: 'model-defect',
  title: 'Дефект конструкции',
  tags: [idOf('tag customForm')],
  scheme: {
    required: ['what'],
    properties: {
      what: { type: 'text', title: 'Что обнаружено' },
      where: { type: 'forge', title: 'Место на модели' },
    },
  },
};

const titleHook: Item = {
  id: idOf('hook model-defect onChange'),
  type: ObjectType.HOOK,
  title: 'model-defect: onChange',
  hookType: 'onChange',
  function: '({ item }) => ({ ...item, title: item.data.what })',
  form: defect.id,
  tags: [],
};

const crack: Item = {
  id: idOf('instance model-defect'),
  type: ObjectType.FORM_INSTANCE,
  formId: defect.id,
  title: 'Трещина в плите перекрытия',
  data: { what: 'Трещина в плите перекрытия' },
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: Date.UTC(2026, 8, 9, 7),
};

export const modelItems: Item[] = [...documents, defect, titleHook, crack];
