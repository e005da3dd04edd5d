import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import type { Elements } from '../dom/dom';
import { SearchFieldPaneClass } from '../lists/search/SearchFieldPaneClass';
import { SelectionPane, type SelectionRow } from './SelectionPane';

export interface Named {
  id: string;
  name?: string;
  state?: number;
}

export interface NamedRow extends SelectionRow {
  name: string;
  escapedName: EscapedHtml;
}

/** A multiple selection with a search by name. Rows hidden by the search stay selected. */
export abstract class SearchSelectionPane extends SelectionPane<NamedRow> {
  private readonly search = new SearchFieldPaneClass();

  constructor(template: string, placeholder: string) {
    super({ template, field: 'items', isMultiple: true });
    this.search.init({ scopeDefaults: { placeholder }, onStartSearch: () => this.updateList() });
  }

  /** The former rows may belong to another project, or to another user. */
  override prepareContent(element?: Elements): void {
    this.setRows([]);
    super.prepareContent(element);
    this.search.prepareContent(this.content?.find('.search-block'));
  }

  setList(entries: readonly Named[]): void {
    this.search.reset();
    this.setRows(entries.map(({ id, name = '', state = 0 }) => ({ id, name, escapedName: escapeHtml(name), state })));
    this.setLoading(false);
  }

  override setSelected(ids?: string | readonly string[] | null): void {
    super.setSelected(ids);
    this.search.reset();
    this.updateList();
  }

  getSelected(): string[] {
    return this.getSelectedIds();
  }

  override updateList(): void {
    const text = this.search.getValue();
    this.showRows(text ? this.rows.filter((row) => this.isFound(row, text)) : this.rows);
  }

  protected isFound(row: NamedRow, text: string): boolean {
    return ObjectSearch.searchInObjectFieldsData(row, ['name'], text);
  }

  protected override toggle(tapped: NamedRow): void {
    super.toggle(tapped);
    this.updateList();
  }
}
