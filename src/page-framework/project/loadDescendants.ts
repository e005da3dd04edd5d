import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { ObjectType } from '~/vocabulary/ObjectType';
import { type ListedTypes, listedTypes } from './listedTypes';
import type { TreeItem } from './TreeItem';

export interface DescendantsRequest {
  types: ListedTypes;
  ancestry: string;
  onLoaded: (items: TreeItem[]) => void;
  searchValue?: string;
  /** An item matches if all of these fields contain the search text. */
  searchFields?: readonly string[];
}

/** Reads the projects, folders and plans at any depth below a path. */
export async function loadDescendants(request: DescendantsRequest): Promise<void> {
  const { types, ancestry, onLoaded, searchValue, searchFields = [] } = request;
  const read = (type: ObjectType) => DomainContextProvider.queryByType(type).getByParentPath(ancestry);
  const lists = await Promise.all(listedTypes(types).map(read)).catch(showFailure);
  if (!lists) return;
  if (!searchValue) return onLoaded(lists.flat());
  const search = new SpecificationBuilder();
  for (const field of searchFields) search.field(field).regExp(searchValue);
  onLoaded(SpecificationUtils.getSatisfiedItems(search.asSpecification(), lists.flat()));
}
