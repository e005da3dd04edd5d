import type { CRUDRepository, Update } from '~/data/core/CRUDRepository';
import type { Entity } from '~/data/core/entity/Entity';

type Named = Entity & { name?: string };

export function renameItem<E extends Named>(
  repository: Pick<CRUDRepository<E>, 'update'>,
  id: string,
  name: string,
): Promise<E> {
  return repository.update({ id }, { id, name } as Update<E>, 'item to update not found');
}
