import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';

/** The first of whatever has a name. */
export async function readAll(type: string): Promise<{ id: string; name?: string; archivedDate?: number }[]> {
  await awaitStartContexts();
  return DomainContextProvider.queryByType<string>(type).getAll({ pagination: { limit: 200 } });
}
