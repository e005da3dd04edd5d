import type { Item } from './Item.ts';

/** The path below which the children of an item lie: one segment "/id:TYPE" per level. */
export function entityPath({ id, type, ancestry = '/' }: Pick<Item, 'id' | 'type' | 'ancestry'>): string {
  return `${ancestry === '/' ? '' : ancestry}/${id}:${type.toUpperCase()}`;
}
