import { translate } from '~/i18n/translate';
import { RemarksFiltersConst } from '~/vocabulary/RemarksFiltersConst';
import { type Named, type NamedRow, SearchSelectionPane } from './SearchSelectionPane';

const { EMPTY_CATEGORY, EMPTY_CATEGORY_TRANSLATE_KEY } = RemarksFiltersConst;

/** Selects several categories, or "no category". */
export class CategorySelectionPaneClass extends SearchSelectionPane {
  constructor() {
    super('panes/selection/category-selection', 'selections.category.searchPlaceholder');
    this.showLoading();
  }

  override setList(categories: readonly ((Named & { archivedDate?: number }) | null | undefined)[]): void {
    const none = { id: EMPTY_CATEGORY, name: translate.getTranslate(EMPTY_CATEGORY_TRANSLATE_KEY) };
    super.setList([none, ...categories.flatMap((category) => (category && !category.archivedDate ? [category] : []))]);
  }

  showLoading(): void {
    this.setLoading();
  }

  hideLoading(): void {
    this.setLoading(false);
  }

  protected override isFound(row: NamedRow, text: string): boolean {
    return row.id !== EMPTY_CATEGORY && super.isFound(row, text);
  }

  protected override toggle(tapped: NamedRow): void {
    // A second tap leaves "no category" on.
    if (tapped.id === EMPTY_CATEGORY) tapped.state = 0;
    super.toggle(tapped);
  }

  protected override excludes(tapped: NamedRow, other: NamedRow): boolean {
    return tapped.id === EMPTY_CATEGORY || other.id === EMPTY_CATEGORY;
  }
}
