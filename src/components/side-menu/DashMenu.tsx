import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
// oxlint-disable-next-line no-restricted-imports -- it closes on its own
import Drawer from '@mui/material/Drawer';
import List from '@mui/material/List';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { hasPage } from '~/page-framework/pages/hasPage';
import { hiddenScrollBar } from '../dialogs/parts/hiddenScrollBar';
import { AvatarSize } from '../icons/AvatarSize';
import { ListItemWithAvatar } from '../lists/items/ListItemWithAvatar';
import { useCloseOnBack } from '../root/useCloseOnBack';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { DashMenuItem } from './DashMenuItem';
import type { MenuEntry } from './MenuEntry';
import { PAGE_ID } from './PAGE_ID';

export interface DashMenuSource {
  readonly isOpen: boolean;
  readonly pages: readonly MenuEntry[];
  readonly customPages: readonly MenuEntry[];
  readonly currentPageId: string;
  readonly currentUser: { name?: string; email?: string; avatar: string } | undefined;
  onClose: () => void;
  onClickMenuItem: (entry: MenuEntry) => void;
  onClickUserCard: () => void;
}

const SHEET = {
  // On a phone, a strip of the page stays visible for closing the menu by a tap.
  width: { xs: 'calc(100% - 56px)', sm: 250 },
  pt: 'env(safe-area-inset-top)',
  pb: 'env(safe-area-inset-bottom)',
  bgcolor: 'background.default',
};

const CARD = {
  display: 'flex',
  flex: 'none',
  p: 1,
  '&& > *': { gap: 1.5, minHeight: 56, px: 1.5, borderRadius: CORNER_RADIUS.MEDIUM },
  '& > [role=button]:hover': { bgcolor: 'action.hover' },
};

/** The side menu: the organisation's own views, the main sections of the app, and who is logged in. */
export const DashMenu = observer(({ presenter }: { presenter: DashMenuSource }) => {
  const { isOpen, pages, customPages, currentPageId, currentUser } = presenter;
  const label = translate.getTranslate('controls.menu');
  useCloseOnBack(isOpen, presenter.onClose);
  const drawList = (entries: readonly MenuEntry[]) => (
    <List sx={{ p: 1 }}>
      {entries.map((entry, place) => (
        <DashMenuItem
          // Two menu items may name the same view.
          key={`${entry.id} ${place}`}
          entry={entry}
          isSelected={entry.id === currentPageId}
          onClick={presenter.onClickMenuItem}
        />
      ))}
    </List>
  );

  return (
    <Drawer
      open={isOpen}
      onClose={presenter.onClose}
      slotProps={{ paper: { role: 'dialog', 'aria-modal': true, 'aria-label': label, sx: SHEET } }}
    >
      <Box component="nav" aria-label={label} sx={{ flex: 1, pt: { sm: 0.75 }, ...hiddenScrollBar }}>
        {customPages.length > 0 && (
          <>
            {drawList(customPages)}
            <Divider />
          </>
        )}
        {drawList(pages)}
      </Box>
      {currentUser && (
        <>
          <Divider />
          <Box sx={CARD}>
            <ListItemWithAvatar
              title={currentUser.name}
              subTitle={currentUser.email}
              avatar={currentUser.avatar}
              variant="s"
              avatarSize={AvatarSize.Small}
              onClick={hasPage(PAGE_ID.USER) ? presenter.onClickUserCard : undefined}
            />
          </Box>
        </>
      )}
    </Drawer>
  );
});
