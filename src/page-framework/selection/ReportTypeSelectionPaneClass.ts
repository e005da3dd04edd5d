import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { TaskReportType } from '~/offline-store/project-tree/TaskReportType';
import { SelectionPane, type SelectionRow } from './SelectionPane';

export class ReportTypeSelectionPaneClass extends SelectionPane<SelectionRow & { title: EscapedHtml }> {
  constructor() {
    super({ template: 'selection/report-type-selection', field: 'types' });
  }

  fillList(): void {
    this.setRows(
      TaskReportType.getTypes().map((id) => ({ id, title: escapeHtml(TaskReportType.getTranslate(id)), state: 0 })),
    );
  }

  getSelected(): string | undefined {
    return this.getSelectedIds()[0];
  }
}
