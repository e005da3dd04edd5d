import { TaskReportType } from '~/offline-store/project-tree/TaskReportType';
import { ReportTypeSelectionPaneClass } from '~/page-framework/selection/ReportTypeSelectionPaneClass';
import type { StoredValue } from './FilterValueClass';
import { ListFilterValueClass } from './ListFilterValueClass';

export class ReportTypeFilterValueClass extends ListFilterValueClass<ReportTypeSelectionPaneClass> {
  constructor() {
    super(new ReportTypeSelectionPaneClass());
  }

  toViewValue(value: StoredValue): string {
    return TaskReportType.getTranslate(String(value));
  }

  protected override read(): () => void {
    return () => this.pane.fillList();
  }
}
