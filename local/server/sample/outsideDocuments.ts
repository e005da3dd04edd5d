/** A folder or a document of an outside system. */
export interface OutsideNode {
  id: string;
  name: string;
  /** What a folder holds. */
  children?: readonly OutsideNode[];
  /** The versions of a document, the newest last. */
  versions?: readonly string[];
}

const document = (id: string, name: string, ...versions: string[]): OutsideNode => ({ id, name, versions });
const folder = (id: string, name: string, ...children: OutsideNode[]): OutsideNode => ({ id, name, children });

/** This document can be listed, but its file is gone. */
export const GONE = 'gone';

/** The archive of a design office, as each of the outside systems shows it. */
export const outsideDocuments: readonly OutsideNode[] = [
  folder(
    'b1',
    'Корпус 1',
    folder(
      'b1-ar',
      'Архитектурные решения',
      folder('b1-ar/f3', '3 этаж', document('d-31', 'Планировка 3 этажа.dwg', '1', '2')),
      document('d-1', 'Поэтажные планы.pdf', 'А'),
      document(GONE, 'Кровля.dwg', '1'),
    ),
    folder('b1-old', 'Аннулированные'),
    document('d-2', 'A & <b>.pdf', '3'),
  ),
  folder('b2', 'Корпус 2', document('d-3', 'Фасады.dwg', '1')),
];

export const filials = [
  { name: 'Москва', code: 'МСК' },
  { name: 'Санкт-Петербург', code: 'СПБ/2' },
];

export const lotsiaProjects = [
  {
    node: 'b1',
    name: 'Жилой дом, корпус 1',
    gip: 'савельев',
    customer: 'речной',
    code: '24-017',
    executor: 'стройград',
  },
  { node: 'b2', name: 'Жилой дом, корпус 2', gip: 'юдина', customer: 'речной', code: '24-018', contract: '112' },
];

export function findNode(id: string, nodes = outsideDocuments): OutsideNode | undefined {
  for (const node of nodes) {
    const found = node.id === id ? node : node.children && findNode(id, node.children);
    if (found) return found;
  }
  return undefined;
}
