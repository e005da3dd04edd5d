import isEqual from 'fast-deep-equal';
import { isGroup } from '~/kernel/values/objects/isGroup';
import { toPointer } from '~/server/rest/createPatch';
import { ServerClock } from '~/server/session/ServerClock';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { applyPatch, readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';

type Entered = NonNullable<PatchData['entered']>;

export interface DifferentValue {
  path: string;
  /** What the server has now. */
  latest: unknown;
  own: unknown;
  /** What the user has seen there before. */
  seen: readonly unknown[];
  /** The user's own value replaces it: as a rule, he has entered that later. */
  isOlder: boolean;
  /** The user may have entered his own value later: clocks differ by some minutes. */
  mayBeOlder?: boolean;
  /** The row of a table that has the value. */
  row?: PlainItem;
}

/**
 * The fields that people enter, with their names in `commandQueue.fields`. One without a name follows from others, and isn't told, or has a
 * notice of its own.
 */
export const ENTERED_FIELDS: Readonly<Partial<Record<string, Readonly<Record<string, string>>>>> = {
  [ObjectType.TASK]: {
    ...{ state: 'status', completeDate: '', dueDate: 'dueDate', reportDate: 'reportDate' },
    ...{ title: 'title', description: 'description', proposal: 'proposal', location: 'location' },
    ...{ owner: 'owner', assignUsers: 'assignUsers' },
    // A template sets these together with the title and the description: an issue must not cite the norm of another template.
    ...{ docTitle: '', docNumber: '', docDescription: '', docContent: '', docURL: '' },
  },
  [ObjectType.INSPECTION_REQUEST]: {
    ...{ status: 'status', title: '', description: '', updatedDate: '' },
    ...{ startTime: '', endTime: '' },
  },
  [ObjectType.FORM_INSTANCE]: { data: 'answers', title: '', updatedDate: '' },
};

/** Where an inspection has its status. */
export const STATUS = '/status';

/** Clocks differ. Within this time, what somebody else has entered counts as newer: the user is told then, and nothing is lost unnoticed. */
export const CLOCKS_MS = 5 * 60_000;

/** A contractor, or what is chosen in a form as the only user or value of a dictionary, is stored as a list with its id. */
const isSingle = (value: unknown) =>
  !(value instanceof Object) || (Array.isArray(value) && value.length < 2 && !(value[0] instanceof Object));

/** Forms and phones don't tell what is empty from what is missing, and phones add a space after a word, which a server may leave out. */
const toPlain = (value: unknown) => {
  const plain = Array.isArray(value) ? value.join() : value;
  return typeof plain === 'string' ? plain.trim() || null : (plain ?? null);
};
const isSame = (one: unknown, other: unknown) => toPlain(one) === toPlain(other);

/** A repair that one has reported and the other has verified is verified, whoever was first: neither knew of the other. */
export const isFollowed = (state: unknown, other: unknown): boolean =>
  state === TaskState.COMPLETED && other === TaskState.VERIFIED;

/** An issue that was opened again must not be closed by somebody who hasn't read why. */
const isClosedUnread = (state: unknown, latest: unknown) => state === TaskState.VERIFIED && latest === TaskState.OPENED;

/** The paths of the single values that differ. Lists are merged with those of others, and a record with an id is left whole. */
function findPaths(former: unknown, latter: unknown, path: string): string[] {
  if (isSame(former, latter)) return [];
  // Programs in PHP store an empty group as an empty list.
  const both = [former, latter].map((value) => (isEqual(value ?? [], []) ? {} : value)) as object[];
  if (path === '/data' || both.every(isGroup)) {
    const names = new Set(both.flatMap((group) => Object.keys(group)));
    return [...names].flatMap((name) =>
      findPaths(readPath(former, [name]), readPath(latter, [name]), path + toPointer(name)),
    );
  }
  return [former, latter].every(isSingle) ? [path] : [];
}

/**
 * What a user has entered without a connection may be older than what somebody, perhaps he himself, has entered elsewhere by the time it can be
 * sent.
 */
export const EnteredValues = {
  pick(type: string, before: PlainItem, after: PlainItem): Entered | undefined {
    const names = Object.keys(ENTERED_FIELDS[type] ?? {});
    const paths = names.flatMap((name) => findPaths(before[name], after[name], `/${name}`));
    if (!paths.length) return undefined;
    const toEntry = (path: string, date: number) => [
      path,
      { seen: [readPath(before, readPointer(path)) ?? null], date },
    ];
    const entries = paths.map((path) => toEntry(path, Date.now()));
    // Whatever the user changes of an inspection, its reviewer may have decided on it meanwhile.
    if (type === ObjectType.INSPECTION_REQUEST && !paths.includes(STATUS)) entries.push(toEntry(STATUS, 0));
    return Object.fromEntries(entries) as Entered;
  },

  /** A value that the user has entered in between was never sent. If the server has it, somebody else has entered it. */
  join(former: Entered = {}, latter: Entered = {}): Entered {
    const joined = Object.entries(latter).map(([path, { seen, date }]) => [
      path,
      { seen: former[path]?.seen ?? seen, date: date || (former[path]?.date ?? 0) },
    ]);
    return { ...former, ...(Object.fromEntries(joined) as Entered) };
  },

  /** Whether others have set the status of an inspection since the user has seen it, while he has changed only other fields. */
  isDecided({ status }: PlainItem, updates: readonly PatchData[]): boolean {
    // A server may have given a new one its first status.
    const seen = updates.flatMap(({ entered }) => entered?.[STATUS]?.seen ?? []).filter(Boolean);
    const isOwn = updates.some(({ patch }) => patch.some(({ path }) => path === STATUS));
    // A server may number its statuses, while a phone keeps their ids as texts.
    return Boolean(status && seen.length) && !isOwn && !seen.map(String).includes(String(status));
  },

  /**
   * Returns what others have entered at the same places. `updates` are all that wait for this item, oldest first. The item's date is the only
   * one that there is: also a change of another field makes it later. `isStateRenewed`: somebody has set the status since.
   */
  findDifferent(stored: PlainItem, updates: readonly PatchData[], isStateRenewed = false): DifferentValue[] {
    const changedDate = Number(stored.lastModifiedDate ?? stored.updatedDate ?? Infinity);
    const values = updates.map(({ patch }) => applyPatch({} as PlainItem, patch));
    const find = (path: string, isReplaced = false): DifferentValue[] => {
      const names = readPointer(path);
      const latest = readPath(stored, names);
      const entries = updates.flatMap(({ entered }, index) => {
        const own = readPath(values[index], names);
        return entered?.[path] && own !== undefined ? { ...entered[path], own } : [];
      });
      const last = entries.at(-1);
      const seen = entries.flatMap((entry) => entry.seen);
      const isKnown = [...seen, ...entries.map(({ own }) => own)].some((value) => isSame(value, latest));
      // A form may have got a group or a list in place of the field.
      if (!last || !isSingle(latest)) return [];
      // An emptied list is no newer choice: the office has only taken out a contractor who is gone.
      if (Array.isArray(last.own) && toPlain(latest) === null) return [];
      if (isKnown && !isReplaced) return [];
      const isState = path === '/state';
      // Whoever has tapped the wrong button, and put it right, has chosen nothing.
      const isPutBack = isSame(last.own, seen[0]);
      const mustStay =
        isReplaced || isPutBack || (isState && (isFollowed(last.own, latest) || isClosedUnread(last.own, latest)));
      const mustGo = isState && isFollowed(latest, last.own);
      const isOlder = !mustStay && (mustGo || ServerClock.correct(last.date) > changedDate + CLOCKS_MS);
      const mayBeOlder = !mustStay && ServerClock.toServerDate(last.date) + CLOCKS_MS > changedDate;
      return [{ path, latest, own: last.own, seen, isOlder, mayBeOlder }];
    };
    const paths = new Set(updates.flatMap(({ entered = {} }) => Object.keys(entered)));
    const isStateReplaced = find('/state', isStateRenewed).some(({ isOlder }) => !isOlder);
    const isReplaced = (path: string) =>
      (isStateRenewed && path === '/state') || (isStateReplaced && path === '/completeDate');
    return [...paths].flatMap((path) => find(path, isReplaced(path)));
  },
};
