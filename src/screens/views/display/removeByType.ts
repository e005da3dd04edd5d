import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';

export async function removeByType(type: ObjectType | undefined, ids: readonly string[]): Promise<void> {
  if (type !== ObjectType.FORM_INSTANCE) return;
  await DomainContextProvider.controllerByType(type).removeFormInstances(ids);
}
