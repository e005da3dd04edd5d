import { BaseApiService } from '~/server/rest/BaseApiService';
import { RestService } from '~/server/rest/RestService';

interface Archived {
  /** The id of the user who has put it there. */
  archiveInitiator?: string;
}

/** Returns the project, plan or issue with this id if it is in the archive, alone or with a place above it. */
export async function findArchivedPlace(type: string, id: string): Promise<Archived | undefined> {
  const places = new BaseApiService<Archived>(new RestService(), `/${type}`);
  if ((await places.getItems({ ids: id })).length) return undefined;
  return (await places.getItems({ ids: id, includeArchived: true }))[0];
}
