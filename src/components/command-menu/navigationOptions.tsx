import { screenTexts } from '~/i18n/screenTexts';
import { hasPage } from '~/page-framework/pages/hasPage';
import { Navigation } from '~/page-framework/pages/Navigation';
import { FolderIcon, ScheduleIcon, SettingsIcon, StarIcon, TaskIcon } from '../icons/icons';
import { isOffered } from '../side-menu/isOffered';
import { PAGE_ID } from '../side-menu/PAGE_ID';
import { COMMAND_MENU_ITEM_GROUP } from './COMMAND_MENU_ITEM_GROUP';
import type { CommandMenuOption } from './CommandMenuOption';

const PAGES = [
  [PAGE_ID.PROJECTS, TaskIcon, 'goToTaskList'],
  [PAGE_ID.FAVORITE, StarIcon, 'goToFavorite'],
  [PAGE_ID.SCHEDULE, ScheduleIcon, 'goToInspectionRequests'],
  [PAGE_ID.REPORT, FolderIcon, 'goToReportList'],
  [PAGE_ID.SETTINGS, SettingsIcon, 'goToSettings'],
] as const;

/** The main sections that the app has and the user may open. `onChoose` closes the menu. */
export const navigationOptions = (onChoose: () => void): CommandMenuOption[] =>
  PAGES.filter(([pageId]) => hasPage(pageId) && isOffered(pageId)).map(([pageId, Icon, title]) => ({
    id: pageId,
    group: COMMAND_MENU_ITEM_GROUP.NAVIGATION,
    icon: <Icon />,
    title: screenTexts().t(`common:commandMenu.option.${title}`),
    onClick: () => {
      onChoose();
      Navigation.switchPage(pageId);
    },
  }));
