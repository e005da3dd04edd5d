import isEqual from 'fast-deep-equal';
import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeEdits, type MergeOptions } from '~/kernel/values/objects/mergeEdits';
import { isIdSet } from '~/kernel/values/objects/mergeIdLists';
import { mergeMarks } from '~/kernel/values/objects/mergeMarks';
import type { PatchOperation } from '~/server/rest/createPatch';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';

type Lists = NonNullable<PatchData['formerLists']>;

/** An update that is being merged. */
export interface MergedUpdate extends PatchData {
  /** The paths at which several users or values of a dictionary can be chosen, as the form says. */
  multiple?: readonly string[];
}

/** What people have filled in: among others, photos. */
const FORM = '/data/';

const isList = (value: unknown) => Array.isArray(value ?? []);
/** Whether the operation sets or removes the list, alone or together with what it lies in. */
const reaches =
  (list: string) =>
  ({ path }: PatchOperation) =>
    `${list}/`.startsWith(`${path}/`);

/** Returns the list as it was before an update. One that has begun together with its group was not there. */
const findFormer = ({ patch, formerLists }: PatchData, list: string): readonly unknown[] | undefined =>
  patch.find(reaches(list))?.path === list ? formerLists?.[list] : [];

/**
 * Whether the list is an answer of its own in what an operation sets. One that lies in a mark on a drawing changes with
 * the mark.
 */
const isOwnAnswer = (value: unknown, names: readonly string[]) =>
  isGroup(value) && names.every((_, depth) => isGroup(readPath(value, names.slice(0, depth)) ?? {}));

/** Returns undefined for lists that are no marks on a drawing. */
function mergeShapes(drawing: unknown, name: string, former: unknown, latest: unknown, own: unknown): unknown {
  const [base, received, local] = [former, latest, own].map(
    (list) => isPlainObject(drawing) && { ...drawing, [name]: list },
  );
  return (mergeMarks(base, received, local) as PlainItem | undefined)?.[name];
}

/** A list that nobody else has changed keeps the order that the user gave it. */
function mergeLists(
  path: string,
  drawing: unknown,
  former: readonly unknown[],
  latest: unknown,
  own: unknown,
  options: MergeOptions,
): unknown {
  if (isEqual(former, latest ?? [])) return own;
  const name = path.slice(1);
  const merged = mergeEdits<Record<string, unknown>>({ [name]: former }, { [name]: latest }, { [name]: own }, options);
  return mergeShapes(drawing, readPointer(path).at(-1)!, former, latest, own) ?? merged[name];
}

/**
 * Lists of a task, an inspection request and a form that several people add to. A phone may send its change days later,
 * when the whole list would erase what colleagues have added meanwhile.
 */
export const SharedLists = {
  /**
   * Returns the shared lists that the patch changes, as they are in the item. An empty list of a form counts too: on
   * the server it may hold files by now.
   */
  pick(item: PlainItem, patch: readonly PatchOperation[]): Lists | undefined {
    const lists = patch.flatMap(({ path, value }) => {
      const former = readPath(item, readPointer(path));
      const isShared = (isIdSet(path.slice(1)) || path.startsWith(FORM)) && isList(former) && isList(value);
      return isShared ? [[path, former ?? []]] : [];
    });
    return lists.length ? (Object.fromEntries(lists) as Lists) : undefined;
  },

  /**
   * Makes the patch change the lists that the server has now. `updates` are the stored updates of the item, oldest
   * first, up to this one: the server lacks them all. Each tells what the user has added and removed; while one was on
   * its way, the next may have begun without it.
   */
  merge(patch: PatchOperation[], stored: PlainItem, updates: readonly MergedUpdate[]): PatchOperation[] {
    const paths = new Set(updates.flatMap(({ formerLists = {} }) => Object.keys(formerLists)));
    return [...paths].reduce((merged, path) => {
      if (!merged.some(reaches(path))) return merged;
      const place = readPointer(path);
      const drawing = readPath(stored, place.slice(0, -1));
      let own: unknown;
      let value = readPath(stored, place);
      for (const update of updates) {
        const last = update.patch.findLast(reaches(path));
        if (!last) continue;
        const former = findFormer(update, path);
        const names = readPointer(path.slice(last.path.length));
        const isWithMark = names.length > 0 && !isOwnAnswer(last.value, names);
        if (!former || (isWithMark && update === updates.at(-1))) return merged;
        own = readPath(last.value, names);
        const isMultiple = () => Boolean(update.multiple?.includes(path));
        value = mergeLists(path, drawing, former, value, own, { isMultiple });
      }
      const isGone = own === undefined && isEqual(value, []);
      return value && !isGone ? [...merged.filter((other) => other.path !== path), { op: 'add', path, value }] : merged;
    }, patch);
  },
};
