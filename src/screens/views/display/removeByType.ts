import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { getInspectionRequests } from './getInspectionRequests';

export async function removeByType(type: ObjectType | undefined, ids: readonly string[]): Promise<void> {
  if (type === ObjectType.FORM_INSTANCE) await DomainContextProvider.controllerByType(type).removeFormInstances(ids);
  if (type === ObjectType.INSPECTION_REQUEST) await getInspectionRequests().remove(ids);
}
