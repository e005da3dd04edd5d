import { makeLogger } from '~/kernel/base/makeLogger';
import type { RealmDatabaseWrapper } from './RealmDatabaseWrapper';

const logger = makeLogger('database write');

/**
 * Writes the items together, and singly after a failure: one that the table refuses must not keep the others out.
 * Returns how many could be written; rejects when the database takes nothing more, as on a disk that has become full.
 */
export async function writeEach<Item extends { id?: unknown }>(
  database: Pick<RealmDatabaseWrapper, 'isWritable'>,
  items: readonly Item[],
  write: (some: readonly Item[]) => Promise<unknown>,
): Promise<number> {
  if (!items.length) return 0;
  try {
    await write(items);
    return items.length;
  } catch (failure) {
    if (!(await database.isWritable())) throw failure;
  }
  let written = 0;
  for (const item of items) {
    try {
      await write([item]);
      written++;
    } catch (failure) {
      if (!(await database.isWritable())) throw failure;
      logger.error('database write fail', item.id, failure);
    }
  }
  return written;
}
