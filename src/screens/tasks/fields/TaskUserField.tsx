import { observer } from 'mobx-react-lite';
import type { ListChange } from '~/components/selection/ListChange';
import { UserSelectField } from '~/components/selection/UserSelectField';
import type { User } from '~/entities/user/User';
import type { UserSelectionItem } from '~/entities/user/UserMapper';
import { PolicyType } from '~/vocabulary/PolicyType';
import { words } from './words';

export interface TaskUserFieldProps {
  /** The users that the field offers, if their roles on the project allow it. */
  users: readonly User[];
  selectedUsers: readonly UserSelectionItem[];
  projectId?: string | null;
  disabled?: boolean;
  onChange: (change: ListChange) => void;
}

interface Kind {
  words: 'responsible' | 'assignUser' | 'mailingList';
  policyType: PolicyType;
  isMultiSelect?: boolean;
  /** The user can be replaced but not removed. */
  replaceValueOnly?: boolean;
}

const makeField = ({ words: name, policyType, isMultiSelect, replaceValueOnly }: Kind) =>
  observer(({ projectId, ...field }: TaskUserFieldProps) => (
    <UserSelectField
      {...field}
      // The presenter keeps the project with which it was made.
      key={projectId}
      isMultiSelect={isMultiSelect}
      presenterInitProps={{ policyType, projectId, defaultTitle: words.text(`select-user.${name}Title`) }}
      listWithAddButtonProps={{
        label: words.text(`select-user.${name}`),
        buttonTitle: words.text(`select-user.${name}Placeholder`),
        replaceValueOnly,
      }}
    />
  ));

export const TaskOwnerField = makeField({
  words: 'responsible',
  policyType: PolicyType.task_allowAuthor,
  replaceValueOnly: true,
});

/** The contractor. */
export const AssignUserSelectField = makeField({ words: 'assignUser', policyType: PolicyType.task_allowAssign });

/** The observers. */
export const TaskMailingListField = makeField({
  words: 'mailingList',
  policyType: PolicyType.task_allowMailing,
  isMultiSelect: true,
});
