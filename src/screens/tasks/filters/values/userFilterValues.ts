import { translate } from '~/i18n/translate';
import { ApplicationState } from '~/access/ApplicationState';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserUtils } from '~/entities/user/UserUtils';
import type { ViewValue } from '~/page-framework/filters/FilterDefinition';
import { type ListedUser, UserSelectionPaneClass } from '~/page-framework/selection/UserSelectionPaneClass';
import { RemarksFiltersConst } from '~/vocabulary/RemarksFiltersConst';
import type { StoredValue } from './FilterValueClass';
import { ListFilterValueClass, splitIds } from './ListFilterValueClass';

const { EMPTY_ASSIGN_USER } = RemarksFiltersConst;

/**
 * By name, the people of the current project first. Whoever has left it may still have issues there, which somebody has
 * to hand on.
 */
async function listUsers(): Promise<ListedUser[]> {
  const [unarchived] = await Promise.all([UserCollection.readUnarchivedUsers(), AssignmentUtils.initAssignments()]);
  const users = [...new Set([...unarchived, ...UserCollection.getUsers()])];
  const projectId = ApplicationState.getCurrentProjectId();
  const members = new Set(projectId ? await AssignmentUtils.getAllUserIdsOfBranch(projectId) : []);
  const outside = ({ id }: ListedUser) => Number(!members.has(id));
  return users.toSorted(
    (one, other) => outside(one) - outside(other) || (one.name ?? '').localeCompare(other.name ?? ''),
  );
}

export class AuthorFilterValueClass extends ListFilterValueClass<UserSelectionPaneClass> {
  protected readonly extraUsers: () => ListedUser[] = () => [];

  constructor() {
    super(new UserSelectionPaneClass());
  }

  toViewValue(value: StoredValue): string {
    const nameOf = (id: string) =>
      this.extraUsers().find((user) => user.id === id)?.name ?? UserUtils.getUserRawName(id);
    return splitIds(value).map(nameOf).join(' / ');
  }

  override toFilterViewValue(value: StoredValue): ViewValue {
    return { value: this.toViewValue(value), options: { isDeleted: splitIds(value).some(UserUtils.isUserDeleted) } };
  }

  protected override async read(): Promise<() => Promise<void>> {
    const users = await listUsers();
    return () => this.pane.setList(users, this.extraUsers(), undefined, false);
  }
}

export class UserAttentionFilterValueClass extends AuthorFilterValueClass {}

/** Offers "nobody", too. */
export class AssigneeFilterValueClass extends AuthorFilterValueClass {
  protected override readonly extraUsers = () => [
    { id: EMPTY_ASSIGN_USER, name: translate.getTranslate('project.remarks.filter.noAssignUser') },
  ];
}
