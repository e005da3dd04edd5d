import Box, { type BoxProps } from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import type { ReactNode } from 'react';
import type { ActionItem } from './ActionItem';
import { DialogBottomNavigation, NAVIGATION_HEIGHT } from './DialogBottomNavigation';
import { DialogTitleWithActions } from '../DialogTitleWithActions';
import { DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE } from './splitterSizes';
import type { TabProps } from './TabProps';

interface Props extends TabProps {
  title?: string;
  actions?: readonly ActionItem[];
  content?: ReactNode;
  isLoading?: boolean;
  /** Shown instead of the content while `isLoading`. */
  skeletonContent?: ReactNode;
  isFixedContentHeight?: boolean;
  dialogContentProps?: BoxProps;
  classes?: { title?: string; content?: string; contentWrapper?: string };
}

/** The layout of a tab: title with actions, content, and on narrow screens the bar at the bottom. */
export function DialogContentLayout({
  title,
  onClose,
  actions,
  content,
  isLoading = false,
  skeletonContent,
  isFixedContentHeight = false,
  isMobileScreen = false,
  isTabletScreen = false,
  tabsMenuButton,
  defaultClassName,
  dialogContentProps,
  classes = {},
}: Props) {
  const isNarrow = isMobileScreen || isTabletScreen;
  const narrowHeight = `calc(100% - ${DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE + NAVIGATION_HEIGHT}px)`;
  return (
    <>
      <DialogTitleWithActions
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
        onClose={onClose}
        title={title}
        actions={actions}
        tabsMenuButton={tabsMenuButton}
        isLoading={isLoading}
        className={`${defaultClassName?.dialogTitle ?? ''} ${classes.title ?? ''}`}
      />
      <Divider className={defaultClassName?.dividerTitle} />
      <Box
        tabIndex={0}
        {...dialogContentProps}
        className={`${defaultClassName?.dialogContent ?? ''} ${classes.content ?? ''}`}
        style={isNarrow ? { height: narrowHeight } : undefined}
      >
        <Box className={classes.contentWrapper} sx={{ p: 2, height: isFixedContentHeight ? '100%' : undefined }}>
          {isLoading ? skeletonContent : content}
        </Box>
      </Box>
      {isNarrow && <DialogBottomNavigation actions={actions} isLoading={isLoading} />}
    </>
  );
}
