import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { organizations } from './people.ts';
import { projects } from './places.ts';

const [, monolit, northquay] = organizations;

const contract = (number: string, contractor: Item, description: string, fields: object = {}): Item => ({
  id: idOf(`contract ${number}`),
  type: ObjectType.CONTRACT,
  ancestry: '/',
  number,
  description,
  contractorId: contractor.id,
  objectIds: [projects.riverside.id],
  ...fields,
});

const folder: Item = {
  ...contract('additional', monolit!, 'Дополнительные соглашения', { isFolder: true }),
  number: '',
};
const inFolder = { ancestry: entityPath(folder), parentId: folder.id, parentType: ObjectType.CONTRACT };

const frame = contract('14/2026', monolit!, 'Монолитный каркас корпусов 1 и 2');
const finishing = contract('27/2026', monolit!, 'Отделка мест общего пользования');
const contracts = [
  folder,
  frame,
  finishing,
  contract('14/2026-1', monolit!, 'Устройство рампы паркинга', inFolder),
  contract('14/2026-2', monolit!, 'Замена бетона B25 на B30 <по письму 118>', inFolder),
  contract('NQ-0031', northquay!, 'Power and lighting, car park'),
  contract('NQ-0044', northquay!, 'Fire alarm & access control'),
];

const PARTS = ['фундамента', 'колонн', 'стен', 'плиты перекрытия', 'лестниц', 'лифтовой шахты', 'парапета', 'рампы'];
const WORKS = ['Армирование', 'Опалубка', 'Бетонирование', 'Прогрев бетона', 'Распалубка', 'Шлифовка', 'Приёмка'];
const FINISHING = ['Штукатурка стен', 'Укладка плитки', 'Подвесные потолки', 'Окраска'];

const jobType = (name: string, { id: contractId }: Item, index: number, fields: object = {}): Item => ({
  id: idOf(`job type ${contractId} ${name}`),
  type: ObjectType.JOB_TYPE,
  ancestry: '/',
  name,
  description: `Смета, раздел ${1 + Math.floor(index / 10)}, позиция ${1 + (index % 10)}`,
  contractId,
  ...fields,
});

/** The frame's kinds of work fill more than one page. */
const jobTypes = [
  ...WORKS.flatMap((work) => PARTS.map((part) => `${work} ${part}`)).map((name, index) => jobType(name, frame, index)),
  ...FINISHING.map((name, index) => jobType(name, finishing, index)),
];

export const contractItems: Item[] = [...contracts, ...jobTypes];
