import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { PatchOperation } from '~/server/rest/createPatch';
import { CommandType } from '~/vocabulary/CommandType';
import type { PlainItem } from '../core/entity/PlainItem';
import { SpecificationUtils } from '../core/specification/SpecificationUtils';
import { readPath } from '../core/ItemWrites';
import type { RealmDatabaseWrapper } from '../local-db/RealmDatabaseWrapper';
import { readPointer } from './applyPatch';
import type { PatchData } from './CommandDto';
import type { CommandStore } from './CommandStore';

const POSITION = /^(\d+|-)$/;

/** The length of the part of the path that leads to a list, if the rest is a position in it. */
function findList(row: PlainItem, names: readonly string[]): number {
  return names.findIndex((name, depth) => {
    if (!depth || !POSITION.test(name)) return false;
    // The row may have lost a list that was emptied.
    return !isPlainObject(readPath(row, names.slice(0, depth)));
  });
}

function takeWholeLists(patch: readonly PatchOperation[], row: PlainItem): PatchOperation[] {
  const taken = new Set<string>();
  return patch.flatMap((operation) => {
    const names = readPointer(operation.path);
    const depth = findList(row, names);
    if (depth < 0) return operation;
    const path = operation.path
      .split('/')
      .slice(0, depth + 1)
      .join('/');
    if (taken.has(path)) return [];
    taken.add(path);
    return { op: 'add', path, value: readPath(row, names.slice(0, depth)) ?? [] };
  });
}

/**
 * Earlier versions of the app stored changes of a list by their positions, such as "remove /categoryIds/1". They had
 * changed the row before, so it holds what the list is to become.
 */
export async function storeWholeLists(
  commands: Pick<CommandStore, 'getAll' | 'update'>,
  database: Pick<RealmDatabaseWrapper, 'read' | 'hasTable'>,
): Promise<void> {
  for (const command of await commands.getAll()) {
    if (command.action !== CommandType.UPDATE || !database.hasTable(command.context)) continue;
    const data = command.data as PatchData;
    if (!data.patch.some(({ path }) => readPointer(path).some((name) => POSITION.test(name)))) continue;
    const [row] = await database.read(command.context, SpecificationUtils.findById(command.entityId));
    if (row)
      await commands.update({ ...command, data: { ...data, patch: takeWholeLists(data.patch, row as PlainItem) } });
  }
}
