import { CommonLogger } from '~/kernel/base/CommonLogger';
import { latestOnly } from '~/kernel/values/latestOnly';
import type { Elements } from '../dom/dom';
import { SelectionPane, type SelectionRow } from './SelectionPane';

/** A pane whose rows have to be read first. */
export abstract class LoadingSelectionPane<Row extends SelectionRow> extends SelectionPane<Row> {
  private readonly fills = latestOnly();

  /** The former rows may belong to another project, or to another user. */
  override prepareContent(element?: Elements): void {
    this.fills.drop();
    this.setRows([]);
    super.prepareContent(element);
  }

  /** Clears the pane, then appends the rows of each step in turn. If a step fails, the earlier rows stay. */
  protected async fill(...steps: readonly (() => Promise<Row[]>)[]): Promise<void> {
    const isNewest = this.fills.next();
    this.setLoading();
    this.setRows([]);
    try {
      for (const step of steps) {
        const rows = await step();
        if (!isNewest()) return;
        const shown = new Set(this.rows.map(({ id }) => id));
        this.setRows([...this.rows, ...rows.filter(({ id }) => !shown.has(id))]);
      }
    } catch (failure) {
      CommonLogger.error('cannot fill a selection pane', failure);
    }
    if (isNewest()) this.setLoading(false);
  }
}
