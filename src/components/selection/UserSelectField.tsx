import { observer } from 'mobx-react-lite';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { translate } from '~/i18n/translate';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import { mergeIds } from '~/kernel/values/mergeIds';
import type { User } from '~/entities/user/User';
import { UserMapper, type UserSelectionItem as UserItem } from '~/entities/user/UserMapper';
import { ListItemWithAvatar } from '../lists/items/ListItemWithAvatar';
import type { ShownUser } from '../lists/items/ShownUser';
import { EmptyList } from '../lists/EmptyList';
import { LoadFailure } from '../lists/LoadFailure';
import { UserSelectionItem } from '../lists/items/UserSelectionItem';
import { SelectFieldWithListViewModel } from '../view-models/SelectFieldWithListViewModel';
import type { ListChange } from './ListChange';
import { SelectFieldWithList, type SelectFieldWithListProps } from './SelectFieldWithList';
import { SelectionName } from './SelectionName';
import { UserFlatSelectionPresenter, type UserSelectionParams } from './UserFlatSelectionPresenter';

interface Props extends Pick<
  SelectFieldWithListProps<User, UserItem, ShownUser>,
  'disabled' | 'listWithAddButtonProps' | 'selectDialogProps'
> {
  users?: readonly User[];
  selectedUsers?: readonly ShownUser[];
  isMultiSelect?: boolean;
  onChange: (change: ListChange) => void;
  /** The dialog has closed, after a choice or without one. */
  onClose?: () => void;
  /** Read once, when the field is first drawn. */
  presenterInitProps?: UserSelectionParams;
}

const NOBODY: readonly never[] = [];

function makeViewModel(onApply: (ids: string[]) => void, onClose: () => void, params: UserSelectionParams) {
  const presenter: UserFlatSelectionPresenter = new UserFlatSelectionPresenter({
    name: SelectionName.USER,
    defaultTitle: translate.getTranslate('select-user.userNamePlaceholder'),
    withSearch: true,
    searchFields: ['name', 'organization'],
    onApply(ids) {
      onApply(ids);
      viewModel.close();
      onClose();
    },
    toViewDto: (users) => UserMapper.toSelectionViewDto(users, (id) => presenter.isItemSelected(id)),
    ...params,
  });
  const viewModel = new SelectFieldWithListViewModel<User, UserFlatSelectionPresenter>(presenter);
  return viewModel;
}

const drawChosen = ({ name, organization, avatar, isArchived }: ShownUser) => (
  <ListItemWithAvatar title={name} subTitle={organization} avatar={avatar} isArchivedUser={isArchived} />
);

export const UserSelectField = observer(
  ({
    users = NOBODY,
    selectedUsers = NOBODY,
    isMultiSelect = false,
    onChange,
    onClose,
    disabled = false,
    presenterInitProps,
    listWithAddButtonProps,
    selectDialogProps,
  }: Props) => {
    const report = useRef({ onChange, onClose });
    useLayoutEffect(() => void (report.current = { onChange, onClose }));
    const openedWith = useRef<readonly string[]>(NOBODY);
    const [viewModel] = useState(() =>
      makeViewModel(
        (chosen) => {
          const base = openedWith.current;
          report.current.onChange((ids) => (presenter.isMultiSelect ? mergeIds(base, ids, chosen) : chosen));
        },
        () => report.current.onClose?.(),
        { isMultiSelect, ...presenterInitProps },
      ),
    );
    const presenter = viewModel.selectionPresenter;
    const selectedIds = IdentifiableUtils.getIds(selectedUsers);
    const value = selectedIds.join();
    const handed = useRef({ users, value });

    function handOver(needLoading: boolean, selectedItemIds: readonly string[]): void {
      handed.current = { users, value };
      presenter.setNeedLoading(needLoading);
      viewModel.setFieldData({ items: users, selectedItemIds });
    }

    useEffect(() => {
      if (!viewModel.isOpen) return;
      if (value !== handed.current.value && !presenter.isMultiSelect) handOver(false, selectedIds);
      // Keeps the ticks made in the open dialog when `users` is refreshed.
      else if (users !== handed.current.users) handOver(false, presenter.selectedItemsIds);
    });

    function openWith(): void {
      openedWith.current = selectedIds;
      handOver(true, selectedIds);
    }

    const choose = useCallback((item: UserItem) => presenter.onSelectItem(item), [presenter]);

    return (
      <SelectFieldWithList
        viewModel={viewModel}
        items={selectedUsers}
        disabled={disabled}
        onClose={() => {
          viewModel.close();
          onClose?.();
        }}
        onClickField={openWith}
        onDelete={(id) => onChange((ids) => ids.filter((other) => other !== id))}
        listWithAddButtonProps={{ renderItem: drawChosen, ...listWithAddButtonProps }}
        selectDialogProps={{
          items: presenter.itemsToRender,
          isLoading: presenter.isLoading,
          emptyList: presenter.hasFailed ? (
            <LoadFailure onRetry={() => handOver(true, presenter.selectedItemsIds)} />
          ) : presenterInitProps?.policyType ? (
            <EmptyList title={translate.getTranslate('select-user.noMember')} />
          ) : undefined,
          renderItem: (item) => (
            <UserSelectionItem item={item} isMultiSelect={presenter.isMultiSelect} onClickItem={choose} />
          ),
          ...selectDialogProps,
        }}
      />
    );
  },
);
