import { OnlineUtils } from '~/server/session/OnlineUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import type { Organization } from '~/entities/organization/Organization';
import { UserUtils } from '~/entities/user/UserUtils';
import type { ViewValue } from '~/page-framework/filters/FilterDefinition';
import { OrganizationSelectionPaneClass } from '~/page-framework/selection/OrganizationSelectionPaneClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';
import { TaskUtils } from '../../TaskUtils';
import type { StoredValue } from './FilterValueClass';
import { ListFilterValueClass } from './ListFilterValueClass';

const query = () => DomainContextProvider.queryByType(ObjectType.ORGANIZATION);

abstract class OrganizationFilterValueClass extends ListFilterValueClass<OrganizationSelectionPaneClass> {
  constructor() {
    super(new OrganizationSelectionPaneClass());
  }

  toViewValue(): string {
    return '';
  }

  override async toFilterViewValue(value: StoredValue): Promise<ViewValue> {
    if (!value) return { value: '' };
    const [organization] = await query().getByIds([String(value)], { includeArchived: true });
    return { value: organization?.name ?? '', options: { isDeleted: UserUtils.isDeleted(organization) } };
  }

  protected override async read(): Promise<() => Promise<void>> {
    const organizations = await this.listOrganizations();
    const sorted = organizations.toSorted((one, other) => (one.name ?? '').localeCompare(other.name ?? ''));
    return () => this.pane.setList(sorted, false);
  }

  protected abstract listOrganizations(): Promise<readonly Organization[]>;
}

/** Also offers a contractor who has been replaced: his open issues have to be handed on. */
export class AssigneeOrgFilterValueClass extends OrganizationFilterValueClass {
  protected override listOrganizations(): Promise<Organization[]> {
    return query().getAll({ includeArchived: true });
  }
}

/** Lists only organisations whose people have written tasks of the current project. */
export class OwnerOrgFilterValueClass extends OrganizationFilterValueClass {
  protected override async listOrganizations(): Promise<readonly Organization[]> {
    if (!OnlineUtils.isNativeOffline()) {
      return (await TaskUtils.getItemsForFilter(TaskFilterType.AUTHOR_ORGANIZATION)) as Organization[];
    }
    const ids = await TaskUtils.collectFromTasksByOption(
      ApplicationState.getCurrentProjectId(),
      ({ owner }) => UserUtils.getUserById(owner)?.organizationId,
    );
    return query().getByIds(ids, { includeArchived: true });
  }
}
