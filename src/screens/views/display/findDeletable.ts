import { AppConfig } from '~/kernel/config/AppConfig';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { getInspectionRequests } from './getInspectionRequests';

interface Deletable {
  id: string;
  canDelete(): unknown;
}

async function readItems(type: ObjectType | undefined, ids: readonly string[]): Promise<readonly Deletable[]> {
  if (type === ObjectType.FORM_INSTANCE) {
    return DomainContextProvider.queryByType(type).getFormInstancesByIds(ids, undefined, true);
  }
  if (type !== ObjectType.INSPECTION_REQUEST || !AppConfig.features.schedule) return [];
  const requests = await Promise.all(ids.map((id) => getInspectionRequests().getById(id)));
  return requests.filter((request) => request !== undefined);
}

function isAllowed(item: Deletable): boolean {
  try {
    return Boolean(item.canDelete());
  } catch (failure) {
    logFailure('the hook "canDelete" has failed', failure);
    return false;
  }
}

/** The ids of those items whose own rules let them be deleted. */
export async function findDeletable(type: ObjectType | undefined, ids: readonly string[]): Promise<string[]> {
  const items = await readItems(type, ids);
  return items.filter(isAllowed).map(({ id }) => id);
}
