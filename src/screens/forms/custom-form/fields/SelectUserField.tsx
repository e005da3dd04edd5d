import { useMemo } from 'react';
import { UserSelectField } from '~/components/selection/UserSelectField';
import type { User } from '~/entities/user/User';
import { UserMapper } from '~/entities/user/UserMapper';
import { UserUtils } from '~/entities/user/UserUtils';
import type { FormFieldProps } from '../FormFieldProps';
import { words } from '../words';

type Values = Readonly<Record<string, unknown>>;

const NOBODY: readonly never[] = [];

/** Archived users can have been chosen before, but are not offered. A filter by a field that nobody has is ignored. */
function getOffered(users: readonly User[], filters: Values = {}): User[] {
  const known = Object.entries(filters).filter(([name]) => users.some((user) => name in user));
  return users.filter(
    (user) => !UserUtils.isDeleted(user) && known.every(([name, value]) => (user as unknown as Values)[name] === value),
  );
}

/** One or several users of the organisation, stored by their ids. */
export function SelectUserField(props: FormFieldProps<readonly string[], { users: readonly User[] }>) {
  const { schema, formData: ids = NOBODY, options, idSchema, onChange, onBlur } = props;
  const {
    title,
    description,
    multiple = false,
    filters,
  } = schema as typeof schema & { multiple?: boolean; filters?: Values };
  const { users = NOBODY } = options ?? {};
  const offered = useMemo(() => getOffered(users, filters), [users, filters]);
  const chosen = users.filter(({ id }) => ids.includes(id));
  return (
    <UserSelectField
      users={offered}
      selectedUsers={UserMapper.toSelectionViewDto(chosen)}
      isMultiSelect={multiple}
      disabled={props.disabled}
      presenterInitProps={{ defaultTitle: description ?? words.text('selectUser.userNamePlaceholder') }}
      onChange={(change) => {
        const next = change(ids);
        onChange(next);
        onBlur(idSchema.$id, next);
      }}
      onClose={() => onBlur(idSchema.$id, ids)}
      listWithAddButtonProps={{
        label: title,
        required: props.required,
        error: Boolean(props.rawErrors?.length),
        helperText: props.helperText,
      }}
    />
  );
}
