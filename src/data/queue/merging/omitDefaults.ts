import isEqual from 'fast-deep-equal';
import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { readPointer } from '../applyPatch';
import { findMembers, type FormField, getPreset } from './FormField';
import { type MergedUpdate, SharedLists } from './SharedLists';

const isAnswer = (path: string) => `${path}/`.startsWith('/data/');
const isMissing = (value: unknown) => (value ?? null) === null;

/** Whether a list still has something of each prepared row. */
const isMadeOf = (value: unknown, preset: unknown) =>
  Array.isArray(value) &&
  Array.isArray(preset) &&
  preset.every((row, index) =>
    Object.entries(Object(row) as PlainItem).some(([name, given]) =>
      isEqual(given, (Object(value[index]) as PlainItem)[name]),
    ),
  );

/** A group that a colleague has begun, too, counts as its answers. */
export const splitGroups = (patch: readonly PatchOperation[], stored: PlainItem): PatchOperation[] =>
  patch.flatMap((operation) => {
    const { op, path, value } = operation;
    const isBegun =
      op === 'add' && isAnswer(path) && isGroup(value) && isPlainObject(readPath(stored, readPointer(path)));
    return isBegun ? splitGroups(createPatch({}, value, path), stored) : operation;
  });

/**
 * A form that is opened gets the defaults of its empty fields, and they are stored with the next answer. Nobody has
 * chosen them: if a colleague has answered such a field while a phone was offline, his answer stays. If both have
 * filled in a list of prepared rows, `updates` get these as the former ones: each would otherwise be there twice.
 */
export async function omitDefaults(
  api: BaseApiService<PlainItem>,
  own: readonly PatchOperation[],
  stored: PlainItem,
  updates: readonly MergedUpdate[] = [],
): Promise<PatchOperation[]> {
  const patch = splitGroups(own, stored);
  for (const update of updates) {
    const split = splitGroups(update.patch, stored);
    const begun = split.filter((operation) => !update.patch.includes(operation));
    update.formerLists = { ...update.formerLists, ...SharedLists.pick({} as PlainItem, begun) };
    update.patch = split;
  }
  const isDoubtful = (operation: PatchOperation) => {
    const { op, path } = operation;
    const latest = readPath(stored, readPointer(path));
    // A later save may have filled in the rows that this one has only brought along.
    const value = patch.findLast((each) => each.path === path)!.value;
    // The queue joins saves. Who has emptied the field in an earlier one has chosen the default himself.
    const isFirst = patch.find((each) => `${each.path}/`.startsWith(`${path}/`)) === operation;
    return op === 'add' && isFirst && isAnswer(path) && !isMissing(latest) && !isEqual(latest, value);
  };
  if (!stored.formId || !patch.some(isDoubtful)) return patch;
  const forms = api.getSibling('forms').getItems({ ids: stored.formId as string });
  const [form] = await forms.asPromise().catch((failure: unknown) => {
    if (mayArriveLater(failure)) throw failure;
    return [];
  });
  return patch.flatMap((operation) => {
    if (!isDoubtful(operation)) return operation;
    const place = readPointer(operation.path);
    const scheme = form?.scheme as FormField | undefined;
    // There are several if a table has other rows after each answer to another question.
    const fields = place
      .slice(1)
      .reduce((groups, name) => groups.flatMap((group) => findMembers(group, name)), [scheme ?? {}]);
    const presets = fields.map((field) => getPreset(field));
    const preset = presets.find((each) => isMadeOf(operation.value, each)) ?? presets[0];
    const begun = updates.find(({ formerLists }) => formerLists?.[operation.path]);
    // A single prepared row is only a place to begin: each may have entered something else there.
    if (Array.isArray(preset) && preset.length > 1 && begun && !begun.formerLists![operation.path]!.length)
      begun.formerLists = { ...begun.formerLists, [operation.path]: preset };
    if (fields[0]?.multiple)
      for (const update of updates) update.multiple = [...(update.multiple ?? []), operation.path];
    return isEqual(operation.value, preset) ? [] : operation;
  });
}
