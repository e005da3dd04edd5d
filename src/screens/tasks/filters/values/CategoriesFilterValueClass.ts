import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Category } from '~/entities/category/Category';
import type { ViewValue } from '~/page-framework/filters/FilterDefinition';
import { CategorySelectionPaneClass } from '~/page-framework/selection/CategorySelectionPaneClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { RemarksFiltersConst } from '~/vocabulary/RemarksFiltersConst';
import { describeFolder } from '../../fields/describeFolder';
import type { StoredValue } from './FilterValueClass';
import { ListFilterValueClass, splitIds } from './ListFilterValueClass';

const { EMPTY_CATEGORY, EMPTY_CATEGORY_TRANSLATE_KEY } = RemarksFiltersConst;

const query = () => DomainContextProvider.queryByType(ObjectType.CATEGORY);

/** Adds the folder where the category before or after has the same name. */
function nameApart(category: Category, index: number, sorted: readonly Category[]) {
  const { id, name, archivedDate } = category;
  const isAlone = [sorted[index - 1], sorted[index + 1]].every((other) => other?.name !== name);
  const folder = isAlone ? '' : describeFolder(category);
  return { id, archivedDate, name: folder ? `${name} (${folder})` : name };
}

/** Lists the categories of all folders, but not the folders. */
export class CategoriesFilterValueClass extends ListFilterValueClass<CategorySelectionPaneClass> {
  constructor() {
    super(new CategorySelectionPaneClass());
  }

  toViewValue(value: StoredValue): string {
    return value === EMPTY_CATEGORY ? translate.getTranslate(EMPTY_CATEGORY_TRANSLATE_KEY) : '';
  }

  override async toFilterViewValue(value: StoredValue): Promise<ViewValue> {
    const ids = splitIds(value).filter((id) => id !== EMPTY_CATEGORY);
    if (!ids.length) return { value: this.toViewValue(value) };
    const categories = await query().getByIds(ids, { includeArchived: true });
    return { value: categories.map(({ name }) => name).join(' / ') };
  }

  protected override async read(): Promise<() => void> {
    const notFolders = new SpecificationBuilder().field('isFolder').equals(false).asSpecification();
    const categories = await query().getWhere(notFolders, { sort: Sort.asc('name') });
    return () => this.pane.setList(categories.map(nameApart));
  }
}
