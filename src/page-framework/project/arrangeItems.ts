import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { ProjectSeparate } from '~/offline-store/project-tree/ProjectSeparate';
import type { ListTabParams } from './ListTabParams';
import type { TreeItem } from './TreeItem';

/** Keeps the items that match the search text, and sorts them by type and by the tab's sort key. */
export function arrangeItems<Item extends TreeItem>(
  items: Item[],
  text: string,
  params: Pick<ListTabParams, 'getSearchParams' | 'sort'>,
): Item[] {
  const fields = text ? params.getSearchParams?.().fields : undefined;
  const search = fields?.length && SpecificationUtils.createObjectSearchSpecification(fields, text);
  const found = search ? SpecificationUtils.getSatisfiedItems(search, items) : items;
  return ProjectSeparate.separateByTypes(found, params.sort);
}
