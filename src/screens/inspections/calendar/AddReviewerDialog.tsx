import { useState } from 'react';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { useTexts } from '~/i18n/useTexts';
import { DefaultDialog } from '~/components/dialogs/DefaultDialog';
import type { ScreenFlags } from '~/components/dialogs/parts/ScreenFlags';
import { EmptyText } from '~/components/lists/EmptyText';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { SectionItem } from '~/components/lists/items/SectionItem';
import type { ShownUser } from '~/components/lists/items/ShownUser';
import { UserListItem } from '~/components/lists/items/UserListItem';
import { words } from '../words';

interface Props extends Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen'> {
  isOpen: boolean;
  onClose: () => void;
  users: readonly ShownUser[];
  selected: readonly ShownUser[];
  /** A click on a row is the whole choice. With the check boxes the user goes on choosing. */
  onUpdate: (users: ShownUser[], isComplete: boolean) => void;
}

const SEARCHED = ['name', 'organization'];
const HEIGHT = 500;

/** All users, of whom some are chosen as reviewers. */
export function AddReviewerDialog({
  isOpen,
  onClose,
  users,
  selected,
  onUpdate,
  isMobileScreen = false,
  isTabletScreen = false,
}: Props) {
  const text = useTexts();
  const [searchValue, setSearchValue] = useState('');
  const matches = ObjectSearch.createNameChecker(searchValue);
  const found = users.filter((user) => ObjectSearch.searchInObjectFieldsData(user, SEARCHED, matches));

  function toggle(user: ShownUser, isChosen: boolean, isOnRow: boolean): void {
    const others = selected.filter(({ id }) => id !== user.id);
    onUpdate(isChosen ? [...others, user] : others, isOnRow);
  }

  return (
    <DefaultDialog
      isOpen={isOpen}
      onClose={onClose}
      onBack={onClose}
      withBackIcon={isMobileScreen}
      withCloseIcon={!isMobileScreen}
      fullScreen={isMobileScreen || isTabletScreen}
      maxWidth="sm"
      fullWidth
      hideBackdrop
      height={HEIGHT}
      isMobileScreen={isMobileScreen}
      isTabletScreen={isTabletScreen}
      disableTypography={false}
      dialogTitleChildren={words.text('inspectionRequest.selectReviewer')}
      dialogContentChildren={
        <ListWithDividers
          items={found}
          searchViewModel={{ searchValue, onChangeSearchValue: setSearchValue }}
          autofocus
          isWideScreen={!isMobileScreen && !isTabletScreen}
          emptyList={users.length ? undefined : <EmptyText title={text('common:common.noOptions')} />}
          renderItem={(user) => (
            <SectionItem
              id={user.id}
              checked={selected.some(({ id }) => id === user.id)}
              sectionItemElement={<UserListItem user={user} />}
              onClick={(_, isChosen, isOnRow) => toggle(user, isChosen, isOnRow)}
            />
          )}
        />
      }
    />
  );
}
