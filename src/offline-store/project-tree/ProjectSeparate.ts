import { NaturalSort } from '~/kernel/text/NaturalSort';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';

export interface SortedItem extends Pick<StoreItem, 'id' | 'type' | 'ancestry'> {
  escapedName?: unknown;
  startDate?: unknown;
}

type WalkToRoot = (id: string, visit: (item: SortedItem) => void) => void;
type Field = string | number | null | undefined;

const GROUPS = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN, ObjectType.SHEET];
/** The plans of a project come before those in its folders, and these before those of the projects below it. */
const PATH_PREFIXES: Partial<Record<string, string>> = { plan: '\u0001', folder: '\u0002', project: '\u0003' };

const nameOf = ({ escapedName }: SortedItem) => (escapedName as Field) ?? '';
/** Items without the value come last. */
const thenByName = (value: unknown, item: SortedItem) => `${(value as Field) || 'z'}.z.${nameOf(item)}`;

let walkToRoot: WalkToRoot = () => {};

const SORT_KEYS: Partial<Record<string, (item: SortedItem) => string>> = {
  startDate: (item) => thenByName(item.startDate, item),
  ancestry: (item) => thenByName(item.ancestry, item),
  path({ id }) {
    const pieces: string[] = [];
    walkToRoot(id, (item) => void pieces.push(`${PATH_PREFIXES[item.type ?? ''] ?? ''}${nameOf(item)}`));
    return pieces.reverse().join(' ! ');
  },
};

/** Orders mixed lists of the project tree. */
export const ProjectSeparate = {
  setWalkToRoot(walk: WalkToRoot): void {
    walkToRoot = walk;
  },

  /** Returns projects, folders, plans, then sheets, and drops other types. An unknown `sortKey` sorts by name. */
  separateByTypes<Item extends SortedItem>(items: readonly Item[], sortKey = ''): Item[] {
    return GROUPS.flatMap((type) => {
      const group = items.filter((item) => item.type === type);
      if (group.length > 1) NaturalSort(group, SORT_KEYS[sortKey] ?? nameOf);
      return group;
    });
  },
};
