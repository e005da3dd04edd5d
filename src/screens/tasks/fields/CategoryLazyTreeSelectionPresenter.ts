import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Category } from '~/entities/category/Category';
import type { LazySelectionParams } from '~/components/selection/LazySelectionPresenter';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectionName } from '~/components/selection/SelectionName';
import type { TreeRecord } from '~/components/selection/ViewRecord';
import { CategoriesEvents } from '~/vocabulary/events/entities/CategoriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { describeFolder } from './describeFolder';
import { words } from './words';

export type CategoryRow = Category & TreeRecord & { description?: string };

const categories = () => DomainContextProvider.queryByType(ObjectType.CATEGORY);

/** Walks the tree of categories, of which several can be chosen. */
export class CategoryLazyTreeSelectionPresenter extends LazyTreeSelectionPresenter<Category, CategoryRow> {
  constructor(params: LazySelectionParams<Category, CategoryRow>) {
    super({
      name: SelectionName.CATEGORY,
      defaultTitle: words.text('select-category.title'),
      withSearch: true,
      isMultiSelect: true,
      sort: [Sort.dsc('isFolder'), Sort.asc('name')],
      updateEvents: Object.values(CategoriesEvents),
      ...params,
    });
  }

  requestItems(): Promise<Category[]> {
    return categories().getWhere(this.getAncestrySpecification(this.getCurrentAncestry()), this.getRequestOptions());
  }

  override requestSearchItems(): Promise<Category[]> {
    const found = new SpecificationBuilder().field('isFolder').equals(false);
    this.addEmptyAndSpecification(found);
    found.addSpecification(this.getSearchSpecification());
    if (this.currentFolder) {
      this.addEmptyAndSpecification(found);
      found.addSpecification(this.getSearchAncestrySpecification());
    }
    return categories().findWhere(found.asSpecification(), this.getRequestOptions());
  }

  getFolderById(id: string): Promise<Category | undefined> {
    return categories().getById(id);
  }

  override toViewDto(found: readonly Category[]): CategoryRow[] {
    const rows = super.toViewDto(found);
    if (this.searchValue) for (const row of rows) row.description = describeFolder(row);
    return rows;
  }
}
