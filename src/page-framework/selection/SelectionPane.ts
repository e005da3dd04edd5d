import { BasePaneClass } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { drawTemplate } from '../dom/drawTemplate';
import { kvclick } from '../dom/kvclick';
import { onTap } from '../dom/onTap';

export interface SelectionRow {
  id: string;
  /** 1 for a chosen row. */
  state: number;
}

export interface SelectionSettings {
  template: string;
  /** The name of the scope field that the template repeats over. */
  field: string;
  isMultiple?: boolean;
}

/** A list of selectable rows, appended to the element passed to `prepareContent`. */
export abstract class SelectionPane<Row extends SelectionRow> extends BasePaneClass {
  protected rows: readonly Row[] = [];
  /** The ids passed to `setSelected` while the rows were still loading. */
  private awaited?: ReadonlySet<string>;

  constructor(private readonly settings: SelectionSettings) {
    super();
    this.setScope({ [settings.field]: [], loading: false });
  }

  override prepareContent(element?: Elements): void {
    if (!element) return;
    this.destroy();
    const pane = drawTemplate(this.settings.template).appendTo(element);
    super.prepareContent(pane);
    onTap(pane.find('.def-list'), 'def-item', (hit) => {
      const row = this.rows.find(({ id }) => String(id) === hit.attr('data-id'));
      if (row) this.toggle(row);
      if (this.settings.isMultiple) kvclick.allowNext();
    });
  }

  /** Selects these rows and deselects all others. */
  setSelected(ids?: string | readonly string[] | null): void {
    const wanted = new Set([ids ?? []].flat().map(String));
    this.awaited = this.scope.loading ? wanted : undefined;
    for (const row of this.rows) row.state = Number(wanted.has(String(row.id)));
  }

  setLoading(isLoading = true): void {
    this.scope.loading = isLoading;
    if (!isLoading) this.awaited = undefined;
  }

  protected getSelectedRows(): Row[] {
    return this.rows.filter(({ state }) => state);
  }

  protected getSelectedIds(): string[] {
    return this.getSelectedRows().map(({ id }) => id);
  }

  protected setRows(rows: readonly Row[]): void {
    this.rows = rows;
    if (this.awaited) for (const row of rows) row.state = Number(this.awaited.has(String(row.id)));
    this.updateList();
  }

  protected updateList(): void {
    this.showRows(this.rows);
  }

  protected showRows(rows: readonly Row[]): void {
    this.scope[this.settings.field] = [...rows];
  }

  protected toggle(tapped: Row): void {
    this.awaited = undefined;
    tapped.state = tapped.state ? 0 : 1;
    for (const row of this.rows) {
      if (row !== tapped && this.excludes(tapped, row)) row.state = 0;
    }
  }

  /** Whether a tap on one row deselects the other. */
  protected excludes(_tapped: Row, _other: Row): boolean {
    return !this.settings.isMultiple;
  }
}
