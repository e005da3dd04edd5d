/*
 * Waits for the start contexts, then reads up to 200 objects of the given type, with no sort or
 * condition of its own.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { ObjectType } from '~/vocabulary/ObjectType';

/** The first of whatever has a name. */
export async function readAll(type: ObjectType): Promise<{ id: string; name?: string; archivedDate?: number }[]> {
  await awaitStartContexts();
  return DomainContextProvider.queryByType(type).getAll({ pagination: { limit: 200 } });
}
