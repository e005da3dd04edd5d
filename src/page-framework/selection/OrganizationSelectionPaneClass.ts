import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { LoadingSelectionPane } from './LoadingSelectionPane';
import type { SelectionRow } from './SelectionPane';

interface ListedOrganization {
  id: string;
  name?: string;
  archivedDate?: number;
}

type Organizations = readonly (ListedOrganization | null | undefined)[];

export class OrganizationSelectionPaneClass extends LoadingSelectionPane<
  SelectionRow & { name: string; isDeleted: boolean }
> {
  constructor() {
    super({ template: 'selection/org-selection', field: 'items' });
  }

  setList(organizations: readonly string[] | Organizations, areIds = true): Promise<void> {
    return this.fill(async () => {
      const listed = areIds
        ? await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getByIds(organizations as string[])
        : (organizations as Organizations);
      return listed
        .filter((organization) => organization !== null && organization !== undefined)
        .map(({ id, name = '', archivedDate }) => ({ id, name, state: 0, isDeleted: Boolean(archivedDate) }));
    });
  }

  getSelected(): string | undefined {
    return this.getSelectedIds()[0];
  }
}
