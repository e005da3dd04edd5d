import isEqual from 'fast-deep-equal';
import { isGroup } from '~/kernel/values/objects/isGroup';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { PlainItem } from '../core/entity/PlainItem';
import { readPath } from '../core/ItemWrites';
import { readPointer } from './applyPatch';
import type { PatchData } from './CommandDto';

/** A field in the scheme of a form, or a group of fields. */
interface Field {
  default?: unknown;
  properties?: Readonly<Record<string, Field>>;
  /** The rows of a list. */
  items?: Field;
  disabled?: boolean;
}

const isMissing = (value: unknown) => (value ?? null) === null;

/** What nobody can enter in the rows of a list, such as a sum or a verdict. */
function findScripted(rows: unknown, { properties }: Field = {}): string[] {
  const records = [rows].flat().filter(isPlainObject);
  const names = properties ? Object.keys(records[0] ?? {}) : [];
  const isOpen = (name: string) => properties![name] && !properties![name].disabled;
  const isGiven = (value: unknown) => typeof value === 'number' || typeof value === 'string';
  return names.filter((name) => !isOpen(name) && records.every((row) => isGiven(row[name])));
}

/** Returns undefined if nothing is left. */
function omit(value: unknown, field: Field | undefined, stored: unknown): unknown {
  if (isMissing(stored)) return value;
  if (!isGroup(value) || !isPlainObject(stored)) return isEqual(value, field?.default) ? undefined : value;
  const left = Object.entries(value).map(([name, each]) => [name, omit(each, field?.properties?.[name], stored[name])]);
  return Object.fromEntries(left.filter(([, each]) => each !== undefined));
}

/**
 * A form that is opened gets the defaults of its empty fields, and they are stored with the next answer. Nobody has chosen them: if a colleague
 * has answered such a field while a phone was offline, his answer stays. If both have filled in a list of prepared rows, `updates` get these as
 * the former ones: each would otherwise be there twice. They also get to know what only scripts give the rows.
 */
export async function omitDefaults(
  api: BaseApiService<PlainItem>,
  patch: PatchOperation[],
  stored: PlainItem,
  updates: readonly PatchData[] = [],
): Promise<PatchOperation[]> {
  const isDoubtful = (operation: PatchOperation) => {
    const { op, path, value } = operation;
    const latest = readPath(stored, readPointer(path));
    // The queue joins saves. Who has emptied the field in an earlier one has chosen the default himself.
    const isFirst = patch.find((each) => `${each.path}/`.startsWith(`${path}/`)) === operation;
    return op === 'add' && isFirst && `${path}/`.startsWith('/data/') && !isMissing(latest) && !isEqual(latest, value);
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
    const field = place.slice(1).reduce((group, name) => group?.properties?.[name], form?.scheme as Field | undefined);
    const begun = updates.find(({ formerLists }) => formerLists?.[operation.path]);
    if (Array.isArray(field?.default) && begun && !begun.formerLists![operation.path]!.length)
      begun.formerLists = { ...begun.formerLists, [operation.path]: field.default };
    const scripted = findScripted(operation.value, field?.items);
    for (const update of updates) update.scripted = { ...update.scripted, [operation.path]: scripted };
    const value = omit(operation.value, field, readPath(stored, place));
    return value === undefined ? [] : { ...operation, value };
  });
}
