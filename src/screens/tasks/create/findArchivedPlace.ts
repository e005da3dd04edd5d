import { BaseApiService } from '~/server/rest/BaseApiService';
import { RestService } from '~/server/rest/RestService';

interface Place {
  name?: string;
}

/** Returns the place if it is in the archive, alone or with a place above it. */
export async function findArchivedPlace(type: string, id: string): Promise<Place | undefined> {
  const places = new BaseApiService<Place>(new RestService(), `/${type}`);
  if ((await places.getItems({ ids: id })).length) return undefined;
  return (await places.getItems({ ids: id, includeArchived: true }))[0];
}
