import { CommonLogger } from '~/kernel/base/CommonLogger';
import { latestOnly } from '~/kernel/values/latestOnly';
import { SelectionPane, type SelectionRow } from './SelectionPane';

/** A pane whose rows have to be read first. */
export abstract class LoadingSelectionPane<Row extends SelectionRow> extends SelectionPane<Row> {
  private readonly fills = latestOnly();

  /** Empties the pane and adds what each step gives. A step that fails leaves the rows of those before it. */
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
