import isEqual from 'fast-deep-equal';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';
import { isRefusal } from '~/server/rest/failures/isRefusal';
import type { PlainItem } from './entity/PlainItem';

type Values = Record<string, unknown>;

/** A field, followed by the names of members when the field is a record. */
type Path = readonly string[];

interface SentValue {
  path: Path;
  /** What the server had before the write, as far as it is known. */
  former: unknown;
  /** Undefined for a removed member. */
  value: unknown;
  /** False until the write has succeeded, and for good when its outcome is unknown. */
  isAccepted: boolean;
}

/** Equals no value of an item. */
const UNKNOWN = Symbol('unknown');

/** Events and entities do not tell null from a missing value. */
const isSame = (a: unknown, b: unknown) => isEqual(a ?? null, b ?? null);

export const readPath = (item: unknown, path: Path): unknown =>
  path.reduce((value, name) => (isPlainObject(value) && Object.hasOwn(value, name) ? value[name] : undefined), item);

/** Lays a sent value over the server's. A colleague may have added photos or people to the same list since. */
function layOver(stored: unknown, { path, former, value }: SentValue): unknown {
  const name = path.join('/');
  return mergeEdits<Values>({ [name]: former }, { [name]: stored }, { [name]: value })[name];
}

/** A colleague may have changed the same list since. */
function isShown(item: PlainItem, sent: SentValue): boolean {
  const stored = readPath(item, sent.path);
  return isSame(stored, layOver(stored, sent));
}

function withValue(record: unknown, [name, ...rest]: Path, value: unknown): unknown {
  if (name === undefined) return value;
  const members = isPlainObject(record) ? record : {};
  return { ...members, [name]: withValue(members[name], rest, value) };
}

/** A list counts as one value, and a group that is gone as its answers, as they do in `createPatch`. */
export function findChangedPaths(before: unknown, after: unknown, path: Path = []): Path[] {
  // Null may empty a value that has just been sent, which `omitUncertain` has left out of `before`.
  const isEmptied = before === undefined && after === null;
  if (isSame(before, after) && !isEmptied) return [];
  const isAnswer = path.length > 1 && path[0] === 'data';
  if (isAnswer && after === undefined && isGroup(before)) return findChangedPaths(before, {}, path);
  if (!isPlainObject(after)) return [path];
  const former = isPlainObject(before) ? before : {};
  const names = [...new Set([...Object.keys(former), ...Object.keys(after)])];
  return names.length ? names.flatMap((name) => findChangedPaths(former[name], after[name], [...path, name])) : [path];
}

/** What the user has written to one item since he logged in. */
export class ItemWrites {
  /** The item as `createOnce` has last sent it. */
  created?: PlainItem;
  /**
   * The values whose events have not arrived yet, oldest first. Until then the stored item does not show what the
   * server has.
   */
  private sent: readonly SentValue[] = [];

  get isUncertain(): boolean {
    return this.uncertain.length > 0;
  }

  /**
   * The last values of their paths, as far as the answer to their request was lost: only the server knows whether it
   * has them.
   */
  private get uncertain(): readonly SentValue[] {
    return this.sent.filter((value) => !value.isAccepted && this.isLast(value));
  }

  /** A copy that later events do not change. */
  snapshot(): ItemWrites {
    return Object.assign(new ItemWrites(), { sent: this.sent });
  }

  /** Returns the item with the accepted values laid over it. */
  applyTo(stored: PlainItem): PlainItem {
    // An item that was read before the events arrive has the user's later values already.
    const isPassed = (sent: SentValue) => {
      const ofPath = this.sent.filter(({ path }) => isEqual(path, sent.path));
      const at = ofPath.indexOf(sent);
      // A former state seems to show that a row is gone which it does not have yet.
      const isFormer = ofPath.slice(0, at + 1).some(({ path, former }) => isSame(readPath(stored, path), former));
      return !isFormer && ofPath.slice(at + 1).some((later) => isShown(stored, later));
    };
    const accepted = this.sent.filter((sent) => sent.isAccepted && !isPassed(sent));
    const lay = (item: PlainItem, sent: SentValue) =>
      withValue(item, sent.path, layOver(readPath(item, sent.path), sent)) as PlainItem;
    return deepCopy(accepted.reduce(lay, stored));
  }

  /**
   * Returns `before` without the unconfirmed values that `wanted` sets again, so that the patch carries them whatever
   * they are. The server may hold anything there: a colleague may have written since, or the earlier request may not
   * have arrived. An accepted list stays if `wanted` has another one: the patch carries that anyway, and needs the
   * former to keep what a colleague has added.
   */
  omitUncertain(before: PlainItem, wanted: Values): PlainItem {
    const uncertain = this.sent.filter(({ path, isAccepted }) => {
      const [former, value] = [readPath(before, path), readPath(wanted, path)];
      if (isAccepted && Array.isArray(former) && !isSame(former, value)) return false;
      return value !== undefined && !isPlainObject(value) && former !== undefined;
    });
    return deepCopy(uncertain.reduce((item, { path }) => withValue(item, path, undefined) as PlainItem, before));
  }

  /**
   * Returns the base of the user's edits so that whatever he has now in place of an uncertain value counts as an edit.
   * A list that differs from its base is one anyway, and can be merged with what a colleague has added meanwhile. If
   * the server has the uncertain one, that is its base.
   */
  blurUncertain(base: PlainItem, edited: PlainItem, stored: PlainItem): PlainItem {
    const isChangedList = ({ path }: SentValue) => {
      const [former, latter] = [readPath(base, path), readPath(edited, path)];
      return (Array.isArray(former) || Array.isArray(latter)) && !isSame(former, latter);
    };
    const isArrived = (sent: SentValue) =>
      Array.isArray(sent.value) && !isSame(sent.value, readPath(edited, sent.path)) && isShown(stored, sent);
    const blurred = this.uncertain.filter((sent) => !isChangedList(sent) || isArrived(sent));
    // A user who takes back his change of a list wants only that undone: what colleagues have added since stays.
    const blur = ({ path, value }: SentValue) =>
      Array.isArray(value) && !isSame(value, readPath(edited, path)) ? value : UNKNOWN;
    return blurred.reduce((item, sent) => withValue(item, sent.path, blur(sent)) as PlainItem, base);
  }

  /** Sends a change. Its values are noted first: their event may arrive before the answer. */
  async send(before: PlainItem, after: PlainItem, request: () => Promise<unknown>): Promise<void> {
    const values = findChangedPaths(before, after).map((path) => {
      const value = deepCopy(readPath(after, path));
      const last = this.sent.findLast((each) => isEqual(each.path, path));
      // The server raises no second event for a value that it has already.
      if (last && isSame(last.value, value)) return last;
      // With a wrong former value, edited rows would be there twice. The last value that was sent lacks what a
      // colleague has typed in the same row since, so `before` goes first. But `before` lacks a value whose answer was
      // lost.
      const former = deepCopy(readPath(before, path) ?? (last?.isAccepted ? last.value : last?.former));
      return { path, former, value, isAccepted: false };
    });
    const added = values.filter((value) => !this.sent.includes(value));
    this.sent = [...this.sent, ...added];
    try {
      await request();
    } catch (failure) {
      if (isRefusal(failure)) this.remove(added);
      throw failure;
    }
    for (const value of values) value.isAccepted = true;
    // Earlier values whose answers were lost no longer matter, and if their requests were lost too, no events will come
    // for them.
    const isReplaced = ({ path, isAccepted }: SentValue) =>
      !isAccepted && values.some((value) => isEqual(path, value.path));
    this.remove(this.sent.filter(isReplaced));
  }

  /**
   * Forgets the values that an event shows, but only the oldest of each path: after A to B to A, an event that carries
   * A may be older than both writes. A value whose event never arrives stays, which only means that its path is always
   * sent.
   */
  confirm(changes: Values): void {
    const oldest = this.sent.filter((each) => each === this.sent.find(({ path }) => isEqual(path, each.path)));
    this.remove(oldest.filter((sent) => sent.path[0]! in changes && isShown(changes as PlainItem, sent)));
  }

  /** After a gap in the events. What is read from now on has these values, or newer ones. */
  forgetAccepted(): void {
    this.remove(this.sent.filter(({ isAccepted }) => isAccepted));
  }

  /** Whether the user has written nothing else to the same path since. */
  private isLast(value: SentValue): boolean {
    return value === this.sent.findLast(({ path }) => isEqual(path, value.path));
  }

  private remove(values: readonly SentValue[]): void {
    this.sent = this.sent.filter((value) => !values.includes(value));
  }
}
