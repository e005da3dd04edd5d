/*
 * Opens a sliding command menu from a button and prints the title of the command picked last. The
 * open flag, the search text and the last title are local state, and each option comes from one
 * helper whose click handler records the title and closes the menu. Picking a command does nothing
 * beyond that, so the printed title is the proof that the click arrived.
 */
import Button from '@mui/material/Button';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { COMMAND_MENU_ITEM_GROUP } from '~/components/command-menu/COMMAND_MENU_ITEM_GROUP';
import type { CommandMenuOption } from '~/components/command-menu/CommandMenuOption';
import { SlidingDialogPanel } from '~/components/command-menu/SlidingDialogPanel';
import { AddIcon, FileIcon, FilterIcon, TagIcon, TaskIcon } from '~/components/icons/icons';
import { getScreenType } from '~/components/root/getScreenType';
import { t } from '../t';
import { Row } from './Row';

const { ACTIONS, NAVIGATION, INSPECTION_REQUEST_TYPE } = COMMAND_MENU_ITEM_GROUP;

export const CommandMenu = observer(() => {
  const text = useTexts();
  const [isOpen, setIsOpen] = useState(false);
  const [search, setSearch] = useState('');
  const [done, setDone] = useState('');
  // Also clears the search, so the next opening doesn't start filtered by the former text.
  // Dismissing the panel and running a command both end here.
  const close = () => {
    setIsOpen(false);
    setSearch('');
  };
  // The title doubles as the id, so two commands with equal titles would share one id.
  const command = (group: string, title: string, icon: ReactNode): CommandMenuOption => ({
    id: title,
    group,
    title,
    icon,
    onClick: () => {
      setDone(title);
      close();
    },
  });
  // Builds the full text key from a short name: 'goToTaskList' becomes
  // 'commandMenu.option.goToTaskList'.
  const word = (name: string) => text(`commandMenu.option.${name}`);
  const types = [t('Армирование', 'Reinforcement'), t('Гидроизоляция', 'Waterproofing')];
  // The first option carries a second level in data, made by the same helper, so a nested command
  // also records its own title and closes the menu. The second one shows the disabled state with a
  // tooltip that gives the reason.
  const options = [
    {
      ...command(ACTIONS, word('createInspectionRequest'), <AddIcon />),
      data: types.map((type) => command(INSPECTION_REQUEST_TYPE, type, <TagIcon />)),
    },
    {
      ...command(ACTIONS, word('filterInspectionRequest'), <FilterIcon />),
      disabled: true,
      tooltipTitle: t('В списке нет заявок', 'The list is empty'),
    },
    command(NAVIGATION, word('goToTaskList'), <TaskIcon />),
    command(NAVIGATION, word('goToReportList'), <FileIcon />),
  ];
  const { isMobileScreen, isTabletScreen } = getScreenType();
  return (
    <Row>
      <Button variant="outlined" onClick={() => setIsOpen(true)}>
        SlidingDialogPanel
      </Button>
      <Typography variant="body2" component="output" color="textSecondary" data-ui-test="commandLog">
        {done}
      </Typography>
      <SlidingDialogPanel
        isOpen={isOpen}
        onClose={close}
        menuOptions={options}
        searchValue={search}
        onChangeSearchValue={setSearch}
        searchPlaceholder={text('common.search')}
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
      />
    </Row>
  );
});
