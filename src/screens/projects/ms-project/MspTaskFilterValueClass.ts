import { translate } from '~/i18n/translate';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ScheduleRights } from '~/offline-store/ms-project/ScheduleRights';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { describePlace } from '~/page-framework/project/describePlace';
import { ProjectSelectionPaneClass } from '~/page-framework/selection/ProjectSelectionPaneClass';
import { MspTaskConst } from '~/vocabulary/MspTaskConst';
import type { StoredValue } from '../../tasks/filters/values/FilterValueClass';
import { ListFilterValueClass, splitIds } from '../../tasks/filters/values/ListFilterValueClass';

const { EMPTY_PROJECT, EMPTY_PROJECT_TRANSLATE_KEY } = MspTaskConst.FILTER;

const nameOf = (id: string): string | undefined =>
  id === EMPTY_PROJECT ? translate.getTranslate(EMPTY_PROJECT_TRANSLATE_KEY) : ProjectsCollection.getItemById(id)?.name;

/** Each building may have a "Section A". */
function nameApart(id: string, listed: readonly string[]): string | undefined {
  const name = nameOf(id);
  return listed.some((other) => other !== id && nameOf(other) === name) ? describePlace(id) || name : name;
}

/** Lists the projects that have a schedule. */
export class MspTaskFilterValueClass extends ListFilterValueClass<ProjectSelectionPaneClass> {
  constructor() {
    super(new ProjectSelectionPaneClass());
  }

  toViewValue(value: StoredValue): string {
    return splitIds(value)
      .flatMap((id) => nameOf(id) ?? [])
      .join(' / ');
  }

  protected override read(): () => void {
    const places = new ScheduleRights('mspTask.read');
    const ids = new Set<string>();
    MspTasksCollection.walkInArray((task) => ids.add(places.findProjectId(task) || EMPTY_PROJECT));
    const sorted = [...ids].sort((one, other) => Number(other === EMPTY_PROJECT) - Number(one === EMPTY_PROJECT));
    return () => this.pane.setList(sorted.map((id) => ({ id, name: nameApart(id, sorted) })));
  }
}
