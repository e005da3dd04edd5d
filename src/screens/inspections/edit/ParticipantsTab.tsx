import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import List from '@mui/material/List';
import ListItem from '@mui/material/ListItem';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import type { User } from '~/entities/user/User';
import { UserMapper } from '~/entities/user/UserMapper';
import { DialogTitleContent } from '~/components/dialogs/DialogTitleContent';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/SaveButton';
import type { TabProps } from '~/components/dialogs/TabProps';
import { ListItemWithAvatar } from '~/components/lists/ListItemWithAvatar';

interface Props extends TabProps {
  participants: readonly User[];
  hasChanges: boolean;
}

const ROW_PX = 72;

/** Who has asked for the inspection, and who carries it out. */
export function ParticipantsTab({
  participants,
  hasChanges,
  onClose,
  isMobileScreen,
  isTabletScreen,
  tabsMenuButton,
  defaultClassName,
}: Props) {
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
              {text('common:common.tabs.participants')}
            </Typography>
          )
        }
      />
      <Divider className={defaultClassName?.dividerTitle} />
      <Box
        tabIndex={0}
        className={defaultClassName?.dialogContent}
        sx={{ px: isNarrow ? 2 : 3, pb: hasChanges ? `${SAVE_BUTTON_RISE}px` : 2 }}
      >
        <List disablePadding>
          {UserMapper.toSelectionViewDto(participants).map(({ id, name, organization, avatar }, index) => (
            <ListItem key={id} disableGutters divider={index < participants.length - 1} sx={{ height: ROW_PX }}>
              <ListItemWithAvatar title={name} subTitle={organization} avatar={avatar} />
            </ListItem>
          ))}
        </List>
      </Box>
    </>
  );
}
