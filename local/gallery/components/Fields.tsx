/*
 * Shows the user picker in its variants: multiple choice, one preset user, replace-only, required
 * with an error, and disabled. One generated list serves them all, and each picker is told by
 * props how to behave. The disabled sample skips the picker and draws the underlying list directly
 * with fixed rows.
 */
import { useState } from 'react';
import { ListItemWithAvatar } from '~/components/lists/items/ListItemWithAvatar';
import { ListWithAddButton } from '~/components/selection/ListWithAddButton';
import { t } from '../t';
import { Columns } from './Columns';
import { makeUsers } from './makeUsers';
import { UsersField } from './UsersField';

export function Fields() {
  // The function is passed and not called, so React runs it for the first render and keeps the
  // list. Preset users are found by id, such as 'user-420', while the disabled sample takes
  // positions 900 and 901, so a shorter list would leave it empty.
  const [users] = useState(makeUsers);
  return (
    <Columns>
      <UsersField users={users} label={t('Наблюдатели', 'Observers')} isMultiSelect />
      <UsersField users={users} label={t('Исполнитель', 'Contractor')} firstIds={['user-1']} />
      <UsersField
        users={users}
        label={t('Ответственный', 'Responsible')}
        firstIds={['user-420']}
        listWithAddButtonProps={{
          replaceValueOnly: true,
          helperText: t('Можно только заменить', 'Can only be replaced'),
        }}
      />
      <UsersField
        users={users}
        label={t('Проверяющий', 'Inspector')}
        listWithAddButtonProps={{ required: true, error: true, helperText: t('Обязательное поле', 'This is required') }}
      />
      <ListWithAddButton
        label={t('Недоступно', 'Disabled')}
        multiple
        disabled
        items={users.slice(900, 902)}
        renderItem={({ id, name, organization }) => (
          <ListItemWithAvatar title={name} subTitle={organization} isArchivedUser={id === 'user-901'} />
        )}
      />
    </Columns>
  );
}
