import type { ItemFields } from '~/vocabulary/payloads';
import { mergeIds } from '../mergeIds';

type TaskFields = Required<ItemFields['task']>;
type NameOfIds<Name extends keyof TaskFields> = NonNullable<TaskFields[Name]> extends string[] ? Name : never;

/** The lists of ids in tasks and inspection requests. True for sets: several people add to them. */
const ID_LISTS: Readonly<Partial<Record<string, boolean>>> = {
  mailingList: true,
  categoryIds: true,
  reviewers: true,
  // Its order has a meaning.
  assignUsers: false,
} satisfies Record<{ [Name in keyof TaskFields]: NameOfIds<Name> }[keyof TaskFields] | 'reviewers', boolean>;

const isIds = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((entry) => typeof entry === 'string');

export const isIdSet = (path: string): boolean => ID_LISTS[path] === true;

/** Merges a set, and leaves the user's order as it is. Returns undefined for other fields and for other content. */
export function mergeIdLists(path: string, base: unknown, received: unknown, local: unknown): string[] | undefined {
  const [former, latest, own] = [base ?? [], received ?? [], local ?? []];
  if (!Object.hasOwn(ID_LISTS, path) || !isIds(former) || !isIds(latest) || !isIds(own)) return undefined;
  return isIdSet(path) ? mergeIds(former, latest, own) : own;
}
