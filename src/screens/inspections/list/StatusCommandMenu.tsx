import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { COMMAND_MENU_ITEM_GROUP } from '~/components/command-menu/COMMAND_MENU_ITEM_GROUP';
import { commandMenuDialogHelper } from '~/components/command-menu/commandMenuDialogHelper';
import type { CommandMenuOption } from '~/components/command-menu/CommandMenuOption';
import { MenuListItem } from '~/components/command-menu/MenuListItem';
import { SlidingDialogPanel } from '~/components/command-menu/SlidingDialogPanel';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { AdaptiveMenu } from '~/components/menus/AdaptiveMenu';
import { getScreenType } from '~/components/root/getScreenType';
import { words } from '../words';
import type { InspectionRequestListPresenter } from './InspectionRequestListPresenter';

interface Props {
  presenter: InspectionRequestListPresenter;
}

/** One for each status that the request could get. */
function statusOptions(presenter: InspectionRequestListPresenter): CommandMenuOption[] {
  const { currentRequest, statusDictionaryValues, updateInspectionRequestStatus } = presenter;
  if (!currentRequest) return [];
  return statusDictionaryValues
    .filter(({ id }) => id !== currentRequest.status)
    .map((status) => ({
      id: status.id,
      group: COMMAND_MENU_ITEM_GROUP.ACTIONS,
      icon: <IconByStatus status={status} fontSize="small" />,
      title: status.name ?? '',
      uiTestId: 'statusOption',
      onClick: () => void updateInspectionRequestStatus(currentRequest, status.id),
    }));
}

/** The choice of a new status: a sheet on a phone, elsewhere a menu with a search. */
export const StatusCommandMenu = observer(({ presenter }: Props) => {
  const text = useTexts();
  const { isMobileScreen, isTabletScreen, isWideScreen } = getScreenType();
  const { menus } = presenter;
  const isOpen = menus.opened === 'status';
  const menuOptions = statusOptions(presenter);
  if (!isMobileScreen) {
    return (
      <SlidingDialogPanel
        isOpen={isOpen}
        onClose={menus.close}
        searchValue={menus.searchValue}
        onChangeSearchValue={menus.onChangeSearchValue}
        searchPlaceholder={text('common:common.search')}
        menuOptions={menuOptions}
        isHideGroupName
        hideBackdrop={isWideScreen}
        isTabletScreen={isTabletScreen}
      />
    );
  }
  return (
    <AdaptiveMenu
      variant="drawer"
      isOpen={isOpen}
      onClose={menus.close}
      label={words.text('inspectionRequest.changeState')}
    >
      <MenuListItem
        menuOptions={commandMenuDialogHelper.getMenuOptionsToRender(menuOptions)}
        isHideGroupName
        isMobileScreen
      />
    </AdaptiveMenu>
  );
});
