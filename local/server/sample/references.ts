/*
 * Builds the sample categories, normative texts, job types and contract as one flat list of items.
 * Children carry the nesting: categories and normative items hold the path of their parent in
 * `ancestry`, job types the id of theirs in `parentId`. Ids are derived from texts by `idOf`, so a
 * reworded category name gives another id. Everything is built while the module loads, so parents
 * have to be declared before their children.
 */
import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { organizations } from './people.ts';
import { projects } from './places.ts';

/**
 * The id depends on the name alone, so two categories of one name would share an id even in
 * different folders.
 */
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

/**
 * This tree is three levels deep: `works` holds `facade`, which holds the single works. Neither
 * folder is in `categories`, so the list at the end names them separately.
 */
const works = category('Общестроительные работы', undefined, true);
const facade = category('Фасад и кровля', works, true);
/** More than a list shows at once. */
const FACADE_WORKS = [
  ...['Анкеры и кронштейны', 'Армирование швов', 'Водосточная система', 'Герметизация стыков', 'Гидроизоляция кровли'],
  ...['Желоба и воронки', 'Козырьки входов', 'Композитные панели', 'Кирпичная кладка', 'Молниезащита', 'Мокрый фасад'],
  ...['Навесной фасад', 'Облицовка цоколя', 'Ограждение кровли', 'Оконные блоки', 'Отливы и откосы', 'Парапеты'],
  ...['Пароизоляция', 'Примыкания кровли', 'Противопожарные рассечки', 'Снегозадержатели', 'Стеклянные витражи'],
  ...['Утепление стен', 'Фасадные светильники'],
].map((name) => category(name, facade));

const document: Item = {
  id: idOf('normative document'),
  type: 'normative_group',
  ancestry: '/',
  title: 'Отделочные работы. Правила приёмки',
  documentNumber: 'ПП 14-2022',
  url: 'https://norms.example/pp-14',
};

/**
 * Paragraph numbers may repeat between groups, so the id takes in the group's title, except under
 * `document`, where the paragraph is enough. The original document is told by `url`, which
 * sections copy from `pipesDocument`. That constant is declared below, so the first call has to
 * come after it.
 */
const normative = (paragraph: string, maskedTitle: string, maskedDescription: string, group = document): Item => ({
  id: idOf(`normative ${group.id === document.id ? '' : (group.title as string)}${paragraph}`),
  type: 'normative',
  ancestry: entityPath(group),
  paragraph,
  maskedTitle,
  maskedDescription,
  description: maskedDescription,
  originalDocument: group.url === document.url ? document : pipesDocument,
});

const pipesDocument: Item = {
  id: idOf('normative document pipes'),
  type: 'normative_group',
  ancestry: '/',
  title: 'Внутренние санитарно-технические системы',
  documentNumber: 'ПП 31-2021',
  url: 'https://norms.example/pp-31',
};

/**
 * The spread comes first, so that the section keeps the type, number and url of the document but
 * replaces its id, path and title.
 */
const section = (title: string): Item => ({
  ...pipesDocument,
  id: idOf(`normative section ${title}`),
  ancestry: entityPath(pipesDocument),
  title,
});

const mounting = section('Раздел 6. Монтаж трубопроводов');
const testing = section('Раздел 7. Испытания');

/**
 * Paragraph numbers follow the position in the list, from п. 6.1 to п. 6.24. A title put in the
 * middle renumbers those after it and so changes their ids.
 */
const MOUNTING = [
  ...['Вертикальность стояков', 'Гильзы в перекрытиях', 'Заделка зазоров в гильзах', 'Защита от коррозии'],
  ...['Изоляция трубопроводов', 'Компенсаторы', 'Крепление стояков', 'Маркировка трубопроводов', 'Опоры и подвески'],
  ...['Отступ от стен', 'Переходы диаметров', 'Подключение приборов', 'Прокладка в штробах', 'Проход через фундамент'],
  ...['Радиаторы: отступ от пола', 'Радиаторы: уровень', 'Ревизии и прочистки', 'Резьбовые соединения', 'Сварные швы'],
  ...['Сифоны', 'Уклон канализации', 'Уплотнение раструбов', 'Установка счётчиков', 'Фланцевые соединения'],
].map((title, index) =>
  normative(`п. 6.${index + 1}`, title, `${title}: соответствие проекту и паспорту изделия.`, mounting),
);

const jobFolder: Item = { id: idOf('job finishing'), type: 'jobType', name: 'Отделочные работы', isFolder: true };
const job = (name: string): Item => ({ id: idOf(`job ${name}`), type: 'jobType', name, parentId: jobFolder.id });

/**
 * The contractor is picked by position, so reordering `organizations` can give the contract to
 * another one.
 */
const contract: Item = {
  id: idOf('contract monolit'),
  type: 'contract',
  ancestry: '/',
  number: '27/24-СП',
  name: 'Монолитные и отделочные работы, корпус 1',
  description: 'Монолитные и отделочные работы, корпус 1',
  code: '000027',
  contractorId: organizations[1]!.id,
  objectIds: [projects.house1.id],
};

export const references: Item[] = [
  ...Object.values(categories),
  ...[works, facade, ...FACADE_WORKS],
  ...[document, pipesDocument, mounting, testing, ...MOUNTING],
  normative('п. 7.1', 'Гидравлическое испытание', 'Давление 1,5 рабочего в течение 10 минут без падения.', testing),
  normative('п. 7.4', 'Проверка водостока', 'Наполнение водой до уровня верхней воронки на 10 минут.', testing),
  normative('п. 5.2', 'Отклонение стен от вертикали', 'Отклонение поверхности от вертикали не более 2 мм на 1 м.'),
  normative('п. 5.7', 'Трещины штукатурного слоя', 'Трещины и отслоения штукатурного слоя не допускаются.'),
  normative('п. 8.1', 'Ровность стяжки', 'Просвет под двухметровой рейкой не более 2 мм.'),
  jobFolder,
  job('Штукатурка стен'),
  job('Устройство стяжки'),
  contract,
];
