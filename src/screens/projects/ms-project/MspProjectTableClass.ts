import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { watchScope } from '~/page-framework/dom/watchScope';
import type { InnerWidget } from '~/page-framework/lists/DefinitionListClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { MspProjectGroup } from './MspProjectTablesClass';
import { MspTaskTableClass } from './MspTaskTableClass';
import { synchronizeSchedule } from './synchronizeSchedule';

/** The schedule of one project. */
export class MspProjectTableClass implements InnerWidget<MspProjectGroup> {
  private readonly table = new MspTaskTableClass();
  private readonly scope = { id: '', path: '' };

  prepareContent(element: Elements): void {
    watchScope(element.find('.msp-project-top'), this.scope);
    onTap(element, 'sync-button', () => void synchronizeSchedule(this.scope.id));
    this.table.prepareContent(element.find('.msp-table-container'));
  }

  setData({ id, items }: MspProjectGroup): void {
    this.scope.id = id;
    this.scope.path = ProjectHelper.getPathToEl(id);
    this.table.setItems(items);
  }

  destroy(): void {
    this.table.destroy();
  }
}
