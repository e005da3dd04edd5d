import { COMMAND_MENU_ITEM_GROUP } from './COMMAND_MENU_ITEM_GROUP';

/** Translation keys. */
export const COMMAND_MENU_ITEM_GROUP_TITLE: Readonly<Partial<Record<string, string>>> = {
  [COMMAND_MENU_ITEM_GROUP.ACTIONS]: 'common:commandMenu.group.actions',
  [COMMAND_MENU_ITEM_GROUP.NAVIGATION]: 'common:commandMenu.group.navigation',
  [COMMAND_MENU_ITEM_GROUP.INSPECTION_REQUEST_TYPE]: 'common:commandMenu.group.inspectionRequestType',
};
