import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';

export interface InspectionStatus {
  id: string;
  name?: string;
  icon?: string;
  /** A path into the palette, such as "primary.main". */
  color?: string;
  /** A new request has it. */
  default?: boolean;
}

/** The statuses of inspection requests, in their order. Without a type of request there are none. */
export async function readStatuses(): Promise<InspectionStatus[]> {
  const [type] = await DomainContextProvider.queryByType(ObjectType.INSPECTION_REQUEST_TYPE).getAll();
  if (!type?.directusCollectionName) return [];
  const dictionaries = DomainContextProvider.queryByType(ObjectType.DICTIONARY);
  const values = await dictionaries.getDictionaryValuesByType(type.directusCollectionName);
  // A dictionary may number its values, while requests name theirs as text.
  return values.map((value) => ({ ...value, id: String(value.id) }));
}
