import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import type { ReactNode } from 'react';
import { DialogHeading } from './DialogHeading';
import { DialogTitleContent } from './DialogTitleContent';
import type { TabProps } from './TabProps';

interface Props extends TabProps {
  /** A text gives way to the menu of tabs on narrow screens; anything else stands beside that menu. */
  title: ReactNode;
  /** Lets the keyboard scroll content that has nothing to focus. */
  isFocusable?: boolean;
  children: ReactNode;
}

/** The title bar and the content of one tab of a dialog. */
export function TabFrame({
  title,
  isFocusable,
  children,
  onClose,
  isMobileScreen,
  isTabletScreen,
  tabsMenuButton,
  defaultClassName,
}: Props) {
  const isNarrow = isMobileScreen || isTabletScreen;
  const isText = typeof title === 'string';
  return (
    <>
      <DialogTitleContent
        withBackIcon={isNarrow}
        onBack={onClose}
        withCloseIcon={isText || !isNarrow}
        onClose={onClose}
        hasHeading={isText && !isNarrow}
        classes={{ dialogTitle: defaultClassName?.dialogTitle }}
        dialogTitleChildren={
          <>
            {isNarrow && tabsMenuButton}
            {isText && !isNarrow && (
              <DialogHeading variant="h6" noWrap>
                {title}
              </DialogHeading>
            )}
            {!isText && title}
          </>
        }
      />
      <Divider className={defaultClassName?.dividerTitle} />
      <Box
        tabIndex={isFocusable ? 0 : undefined}
        className={defaultClassName?.dialogContent}
        sx={{ display: 'flex', flexDirection: 'column', gap: 3, p: isNarrow ? 2 : 3, '& > *': { flexShrink: 0 } }}
      >
        {children}
      </Box>
    </>
  );
}
