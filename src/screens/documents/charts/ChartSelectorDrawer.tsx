import Box from '@mui/material/Box';
// oxlint-disable-next-line no-restricted-imports -- this one stands beside the page, not over it
import SwipeableDrawer from '@mui/material/SwipeableDrawer';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import type { KeyboardEvent } from 'react';
import { Helper } from '~/kernel/Helper';
import { translate } from '~/i18n/translate';
import { CloseButton } from '~/components/dialogs/parts/CloseButton';
import { CloseIcon } from '~/components/icons/icons';
import { IconButton } from '~/components/lists/items/IconButton';
import { SearchInput } from '~/components/lists/search/SearchInput';
import { useCloseOnBack } from '~/components/root/useCloseOnBack';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { Dashboard } from './Dashboard';
import { DashboardGroupItem } from './DashboardGroupItem';
import type { DashboardGroup } from './groupDashboards';
import { words } from './words';

interface Props {
  groups: readonly DashboardGroup[];
  /** The dashboard that is shown. */
  currentId?: Dashboard['id'];
  isOpen: boolean;
  closeDrawer: () => void;
  searchValue: string;
  onSearchChange: (text: string) => void;
  clearSearchValue: () => void;
  onSelectDashboard: (dashboard: Dashboard) => void;
}

const PANEL_WIDTH = 400;
const SHEET = {
  maxHeight: '70dvh',
  pb: 'env(safe-area-inset-bottom)',
  borderRadius: `${CORNER_RADIUS.LARGE} ${CORNER_RADIUS.LARGE} 0 0`,
};
/** Over the chart, which keeps its width. */
const SIDE = { position: 'absolute', width: PANEL_WIDTH, maxWidth: '100%' };

const ignore = () => {};

/** The dashboards to choose from. There is no backdrop: the chart can be used while the panel is open. */
export const ChartSelectorDrawer = observer(
  ({
    groups,
    currentId,
    isOpen,
    closeDrawer,
    searchValue,
    onSearchChange,
    clearSearchValue,
    onSelectDashboard,
  }: Props) => {
    const title = words.text('project.analytics.selectChart');
    useCloseOnBack(isOpen, closeDrawer);
    return (
      <SwipeableDrawer
        variant="persistent"
        anchor={Helper.isMobile ? 'bottom' : 'right'}
        open={isOpen}
        onOpen={ignore}
        onClose={closeDrawer}
        disableBackdropTransition={!Helper.isIOS}
        disableDiscovery={Helper.isIOS}
        slotProps={{
          transition: { mountOnEnter: true, unmountOnExit: true },
          paper: {
            role: 'dialog',
            'aria-label': title,
            elevation: 8,
            onKeyDown: ({ key }: KeyboardEvent) => key === 'Escape' && closeDrawer(),
            sx: { border: 0, ...(Helper.isMobile ? SHEET : SIDE) },
          },
        }}
      >
        <Box sx={{ display: 'flex', alignItems: 'center', pl: 2, pr: 2, pt: 1 }}>
          <Typography variant="h6" component="h2" noWrap sx={{ flex: 1 }}>
            {title}
          </Typography>
          <CloseButton onClick={closeDrawer} />
        </Box>
        <Box sx={{ px: 2, py: 1 }}>
          <SearchInput
            startIcon
            autoFocus={!Helper.isMobile}
            placeholder={translate.getTranslate('search.popupTitle')}
            keyword={searchValue}
            onChange={onSearchChange}
            sx={{ minHeight: 44, border: 1, borderColor: 'divider', borderRadius: CORNER_RADIUS.MEDIUM }}
          >
            {searchValue && (
              <IconButton aria-label={translate.getTranslate('controls.clear')} onClick={clearSearchValue}>
                <CloseIcon />
              </IconButton>
            )}
          </SearchInput>
        </Box>
        <Box sx={{ display: 'flex', flexDirection: 'column', gap: 2, overflowY: 'auto', px: 2, pt: 1, pb: 2 }}>
          {groups.map((group) => (
            <DashboardGroupItem
              key={group.id}
              group={group}
              currentId={currentId}
              onSelectDashboard={onSelectDashboard}
            />
          ))}
        </Box>
      </SwipeableDrawer>
    );
  },
);
