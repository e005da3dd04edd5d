import Box from '@mui/material/Box';
import List from '@mui/material/List';
import ListItem from '@mui/material/ListItem';
import { useTexts } from '~/i18n/useTexts';
import type { User } from '~/entities/user/User';
import { UserMapper } from '~/entities/user/UserMapper';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/parts/SaveButton';
import { TabFrame } from '~/components/dialogs/parts/TabFrame';
import type { TabProps } from '~/components/dialogs/parts/TabProps';
import { ListItemWithAvatar } from '~/components/lists/items/ListItemWithAvatar';

interface Props extends TabProps {
  participants: readonly User[];
  hasChanges: boolean;
}

const ROW_PX = 72;

/** Who has asked for the inspection, and who carries it out. */
export function ParticipantsTab({ participants, hasChanges, ...tab }: Props) {
  const text = useTexts();
  return (
    <TabFrame {...tab} isFocusable title={text('common:common.tabs.participants')}>
      <List disablePadding>
        {UserMapper.toSelectionViewDto(participants).map(({ id, name, organization, avatar }, index) => (
          <ListItem key={id} disableGutters divider={index < participants.length - 1} sx={{ minHeight: ROW_PX }}>
            <ListItemWithAvatar title={name} subTitle={organization} avatar={avatar} />
          </ListItem>
        ))}
      </List>
      {hasChanges && <Box sx={{ flex: 'none', height: SAVE_BUTTON_RISE }} />}
    </TabFrame>
  );
}
