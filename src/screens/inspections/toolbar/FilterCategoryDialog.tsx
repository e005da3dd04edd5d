import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { FILTER_CATEGORY_GROUP_TITLE } from '~/entities/inspection-request/FILTER_CATEGORY_GROUP';
import { commandMenuDialogHelper } from '~/components/command-menu/commandMenuDialogHelper';
import type { CommandMenuOption } from '~/components/command-menu/CommandMenuOption';
import { DialogWithSearch } from '~/components/command-menu/DialogWithSearch';
import { MenuListItem } from '~/components/command-menu/MenuListItem';
import { UserListItem } from '~/components/lists/items/UserListItem';
import { getScreenType } from '~/components/root/getScreenType';
import type { InspectionRequestListPresenter } from '../list/InspectionRequestListPresenter';
import type { TickedFilter } from '../list/ListFilters';
import { StatusMenuItem } from '../StatusMenuItem';
import { FILTER_CATEGORIES } from './FILTER_LOOK';
import { FilterValues } from './FilterValues';

interface Props {
  presenter: InspectionRequestListPresenter;
}

/** All filters fit in. */
const DIALOG_HEIGHT_PX = 528;

type Category = keyof typeof FILTER_CATEGORIES;

const isTicked = (type: string | null): type is TickedFilter =>
  type === 'status' || type === 'owner' || type === 'assignedTo';

const Values = observer(({ presenter, type, search, onBack }: Props & ValuesProps) => {
  const { menus, users, statusDictionaryValues: statuses, onUpdateFilters } = presenter;
  const shared = {
    search,
    onBack,
    checked: presenter.filters[type],
    onChange(checked: readonly string[], isOnRow: boolean) {
      onUpdateFilters(checked, type);
      if (isOnRow) menus.close();
    },
  };
  if (type === 'status') {
    return (
      <FilterValues
        {...shared}
        isCompact
        items={statuses}
        searchFields={['name']}
        renderItem={(status) => <StatusMenuItem status={status} />}
      />
    );
  }
  return (
    <FilterValues
      {...shared}
      items={users}
      searchFields={['name', 'organization']}
      renderItem={(user) => <UserListItem user={user} />}
    />
  );
});

interface ValuesProps {
  type: TickedFilter;
  search: string;
  onBack: () => void;
}

/** Offers the filters, and then the values of the one that is chosen. */
export const FilterCategoryDialog = observer(({ presenter }: Props) => {
  const text = useTexts();
  const [search, setSearch] = useState('');
  const searchField = useRef<HTMLInputElement>(null);
  const { isMobileScreen, isTabletScreen, isWideScreen } = getScreenType();
  const { menus } = presenter;
  const type = menus.currentFilterCategoryType;

  function choose(category: Category | null): void {
    setSearch('');
    // The focused row is about to be removed.
    searchField.current?.focus();
    if (category && !isTicked(category)) menus.openCurrentFilterCategory(category);
    else menus.setCurrentFilterCategory(category);
  }

  const options = Object.entries(FILTER_CATEGORIES).map(([category, { Icon, getTitle, group, uiTestId }]) => {
    const option: CommandMenuOption = { id: category, group, icon: <Icon />, title: getTitle(), uiTestId };
    return { ...option, onClick: () => choose(category as Category) };
  });

  return (
    <DialogWithSearch
      isOpen
      onClose={menus.close}
      onBack={isTicked(type) ? () => choose(null) : undefined}
      searchRef={searchField}
      searchValue={search}
      onChangeSearchValue={setSearch}
      searchPlaceholder={text(`common:filterMenu.search.${isTicked(type) ? type : 'title'}`)}
      hideBackdrop={isWideScreen}
      isMobileScreen={isMobileScreen}
      isTabletScreen={isTabletScreen}
      sx={{ '& .MuiDialog-paper': { height: DIALOG_HEIGHT_PX } }}
    >
      {isTicked(type) ? (
        <Values presenter={presenter} type={type} search={search} onBack={() => choose(null)} />
      ) : (
        <MenuListItem
          menuOptions={commandMenuDialogHelper.getMenuOptionsToRender(options, search, FILTER_CATEGORY_GROUP_TITLE)}
          hasSearchValue={Boolean(search)}
          isMobileScreen={isMobileScreen}
          isTabletScreen={isTabletScreen}
        />
      )}
    </DialogWithSearch>
  );
});
