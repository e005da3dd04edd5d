import { screenTexts } from '~/i18n/screenTexts';
import { COMMAND_MENU_ITEM_GROUP } from '~/components/command-menu/COMMAND_MENU_ITEM_GROUP';
import type { CommandMenuOption } from '~/components/command-menu/CommandMenuOption';
import { navigationOptions } from '~/components/command-menu/navigationOptions';
import type { ActionItem } from '~/components/dialogs/parts/ActionItem';
import { AddIcon, FilterIcon, MoreIcon, SearchIcon } from '~/components/icons/icons';
import { PAGE_ID } from '~/components/side-menu/PAGE_ID';
import type { InspectionRequestListPresenter } from '../list/InspectionRequestListPresenter';
import { words } from '../words';

const common = (key: string) => screenTexts().t(`common:${key}`);

export function toolbarItems({
  canCreate,
  menus,
  onClickCreateInspectionRequest,
}: InspectionRequestListPresenter): ActionItem[] {
  return [
    {
      tooltipTitle: common('common.create'),
      hotKey: 'C',
      icon: <AddIcon />,
      disabled: !canCreate,
      onClick: onClickCreateInspectionRequest,
      uiTestId: 'createScheduleButton',
    },
    {
      tooltipTitle: common('common.search'),
      hotKey: 'Ctrl+F',
      icon: <SearchIcon />,
      onClick: () => menus.open('search'),
      uiTestId: 'searchButton',
    },
    {
      tooltipTitle: common('common.filter'),
      hotKey: 'F',
      icon: <FilterIcon />,
      onClick: () => menus.open('filters'),
      uiTestId: 'filterButton',
    },
    {
      tooltipTitle: common('common.moreActions'),
      icon: <MoreIcon />,
      isAnchor: true,
      onClick: () => menus.open('more'),
      uiTestId: 'moreButton',
    },
  ];
}

const PAGES: readonly string[] = [PAGE_ID.PROJECTS, PAGE_ID.REPORT];

export function commandMenuOptions({
  canCreate,
  menus,
  onClickCreateInspectionRequest,
}: InspectionRequestListPresenter): CommandMenuOption[] {
  return [
    {
      id: 'create',
      group: COMMAND_MENU_ITEM_GROUP.ACTIONS,
      icon: <AddIcon />,
      title: common('commandMenu.option.createInspectionRequest'),
      disabled: !canCreate,
      tooltipTitle: canCreate ? undefined : words.text('inspectionRequest.canNotCreate'),
      onClick: onClickCreateInspectionRequest,
      uiTestId: 'createScheduleButton',
    },
    {
      id: 'filter',
      group: COMMAND_MENU_ITEM_GROUP.ACTIONS,
      icon: <FilterIcon />,
      title: common('commandMenu.option.filterInspectionRequest'),
      onClick: () => menus.open('filters'),
      uiTestId: 'filterScheduleButton',
    },
    ...navigationOptions(menus.close).filter(({ id }) => PAGES.includes(id)),
  ];
}
