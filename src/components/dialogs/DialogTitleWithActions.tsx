import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Skeleton from '@mui/material/Skeleton';
import type { ActionItem } from './parts/ActionItem';
import { DialogHeading } from './parts/DialogHeading';
import { DialogTitleContent } from './parts/DialogTitleContent';
import type { TabProps } from './parts/TabProps';
import { TitleBarActionButtons } from './parts/TitleBarActionButtons';

interface Props extends Omit<TabProps, 'defaultClassName'> {
  title?: string;
  actions?: readonly ActionItem[];
  isLoading?: boolean;
  className?: string;
}

const SKELETON_ICON = 20;
/** As wide as the back button, so that the menu between them is centred. */
const BALANCE = 40;

/** The title bar of a tab: on desktops with the tab's actions, elsewhere with the menu of tabs. */
export function DialogTitleWithActions({
  isMobileScreen,
  isTabletScreen,
  onClose,
  className,
  title,
  actions = [],
  tabsMenuButton,
  isLoading = false,
}: Props) {
  const isNarrow = isMobileScreen || isTabletScreen;
  if (isNarrow) {
    return (
      <DialogTitleContent
        withBackIcon
        onBack={onClose}
        classes={{ dialogTitle: className }}
        dialogTitleChildren={
          <>
            {tabsMenuButton}
            <Box sx={{ flex: 'none', width: BALANCE, height: BALANCE }} />
          </>
        }
      />
    );
  }
  return (
    <DialogTitleContent
      withCloseIcon
      hasHeading
      onClose={onClose}
      classes={{ dialogTitle: className }}
      dialogTitleChildren={
        <>
          <DialogHeading variant="h6" noWrap sx={{ flex: 1 }}>
            {title}
          </DialogHeading>
          {isLoading ? (
            actions.map(({ tooltipTitle }) => (
              <Skeleton
                key={tooltipTitle}
                variant="circular"
                width={SKELETON_ICON}
                height={SKELETON_ICON}
                sx={{ flex: 'none', m: 1.25 }}
              />
            ))
          ) : (
            <TitleBarActionButtons actions={actions} />
          )}
          {actions.length > 0 && <Divider orientation="vertical" flexItem sx={{ my: 1 }} />}
        </>
      }
    />
  );
}
