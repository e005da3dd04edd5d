import { ClientException } from '~/kernel/base/ClientException';
import type { Changes, CRUDRepository } from '~/data/core/CRUDRepository';
import type { Entity } from '~/data/core/Entity';

type Named = Entity & { name?: string };

/** Reads the item as it is now, so that only the name is sent. */
export async function renameItem<E extends Named>(
  repository: Pick<CRUDRepository<E>, 'getById' | 'update'>,
  id: string,
  name: string,
): Promise<E> {
  const item = await repository.getById(id);
  if (!item) throw new ClientException('item to update not found');
  return repository.update(item, { id, name } as Changes<E>);
}
