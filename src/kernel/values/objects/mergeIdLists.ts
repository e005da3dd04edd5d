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

export const isIdSet = (name: string | undefined): boolean => ID_LISTS[name ?? ''] === true;

/** Merges a set, and leaves the user's order as it is. Returns undefined for fields of other names, or with other content. */
export function mergeIdLists(name: string, base: unknown, received: unknown, local: unknown): string[] | undefined {
  const [former, latest, own] = [base ?? [], received ?? [], local ?? []];
  if (!Object.hasOwn(ID_LISTS, name) || !isIds(former) || !isIds(latest) || !isIds(own)) return undefined;
  return isIdSet(name) ? mergeIds(former, latest, own) : own;
}
