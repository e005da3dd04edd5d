import { entityPath } from '../entityPath.ts';
import type { Item } from '../Item.ts';
import { idOf } from './idOf.ts';
import { organizations } from './people.ts';
import { projects } from './places.ts';

function category(name: string, parent?: Item, isFolder = false): Item {
  const ancestry = parent ? entityPath(parent) : '/';
  return { id: idOf(`category ${name}`), type: 'category', ancestry, name, isFolder };
}

const finishing = category('Отделка', undefined, true);
const services = category('Building services', undefined, true);

export const categories = {
  finishing,
  services,
  concrete: category('Монолитные работы'),
  plaster: category('Штукатурка', finishing),
  floors: category('Полы', finishing),
  electrical: category('Electrical', services),
  plumbing: category('Plumbing', services),
  safety: category('Охрана труда'),
};

const document: Item = {
  id: idOf('normative document'),
  type: 'normative_group',
  ancestry: '/',
  title: 'Отделочные работы. Правила приёмки',
  documentNumber: 'ПП 14-2022',
  url: 'https://norms.example/pp-14',
};

const normative = (paragraph: string, maskedTitle: string, maskedDescription: string): Item => ({
  id: idOf(`normative ${paragraph}`),
  type: 'normative',
  ancestry: entityPath(document),
  paragraph,
  maskedTitle,
  maskedDescription,
  description: maskedDescription,
  originalDocument: document,
});

const jobFolder: Item = { id: idOf('job finishing'), type: 'jobType', name: 'Отделочные работы', isFolder: true };
const job = (name: string): Item => ({ id: idOf(`job ${name}`), type: 'jobType', name, parentId: jobFolder.id });

const contract: Item = {
  id: idOf('contract monolit'),
  type: 'contract',
  ancestry: '/',
  number: '27/24-СП',
  name: 'Монолитные и отделочные работы, корпус 1',
  code: '000027',
  contractorId: organizations[1]!.id,
  objectIds: [projects.house1.id],
};

export const references: Item[] = [
  ...Object.values(categories),
  document,
  normative('п. 5.2', 'Отклонение стен от вертикали', 'Отклонение поверхности от вертикали не более 2 мм на 1 м.'),
  normative('п. 5.7', 'Трещины штукатурного слоя', 'Трещины и отслоения штукатурного слоя не допускаются.'),
  normative('п. 8.1', 'Ровность стяжки', 'Просвет под двухметровой рейкой не более 2 мм.'),
  jobFolder,
  job('Штукатурка стен'),
  job('Устройство стяжки'),
  contract,
];
