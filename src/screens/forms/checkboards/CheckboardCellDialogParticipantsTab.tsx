import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { DialogTitleContent } from '~/components/dialogs/DialogTitleContent';
import type { TabProps } from '~/components/dialogs/TabProps';
import { SelectableUserCard } from './SelectableUserCard';
import { words } from './words';

const PARTICIPANTS = ['contractor', 'admin'] as const;

/** The people of a cell. Nobody can be chosen yet. */
export function CheckboardCellDialogParticipantsTab({
  onClose,
  isMobileScreen,
  isTabletScreen,
  tabsMenuButton,
  defaultClassName,
}: TabProps) {
  const text = useTexts();
  const isNarrow = isMobileScreen || isTabletScreen;
  return (
    <>
      <DialogTitleContent
        withBackIcon={isNarrow}
        onBack={onClose}
        withCloseIcon
        onClose={onClose}
        classes={{ dialogTitle: defaultClassName?.dialogTitle }}
        dialogTitleChildren={
          isNarrow ? (
            tabsMenuButton
          ) : (
            <Typography variant="h6" component="h2" noWrap>
              {text('common:participantsCount.participants', { count: PARTICIPANTS.length })}
            </Typography>
          )
        }
      />
      <Divider className={defaultClassName?.dividerTitle} />
      <Box
        className={defaultClassName?.dialogContent}
        sx={{ display: 'flex', flexDirection: 'column', gap: 3, p: isNarrow ? 2 : 3 }}
      >
        {PARTICIPANTS.map((name) => (
          <SelectableUserCard key={name} user={null} label={words.text(`checkboard.${name}`)} />
        ))}
      </Box>
    </>
  );
}
