import Box from '@mui/material/Box';
import { Dialog, type DialogProps } from '../root/Dialog';
import Divider from '@mui/material/Divider';
import { Children, cloneElement, isValidElement, type ReactElement, type ReactNode } from 'react';
import { LOW_WINDOW } from '../theme/sizes/LOW_WINDOW';
import { Z_INDEX_CONST } from '../theme/Z_INDEX_CONST';
import { defaultClassName, type FrameClassNames } from './parts/defaultClassName';
import { DialogTitleContent, type DialogTitleContentProps } from './parts/DialogTitleContent';
import { hiddenScrollBar } from './parts/hiddenScrollBar';
import { SAVE_BUTTON_LOW_RISE, SAVE_BUTTON_RISE } from './parts/SaveButton';
import type { ScreenFlags } from './parts/ScreenFlags';
import {
  DIALOG_NAVIGATION_BLOCK_WIDTH,
  DIALOG_SPLITTER_HEIGHT,
  DIALOG_SPLITTER_TITLE_HEIGHT,
  DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE,
} from './parts/splitterSizes';

export interface DialogWithSplitterProps
  extends
    Omit<DialogTitleContentProps, 'classes' | 'backIcon' | 'closeIcon' | 'disableBackButton'>,
    Pick<DialogProps, 'maxWidth' | 'fullWidth' | 'fullScreen' | 'disableEnforceFocus'>,
    ScreenFlags {
  isOpen: boolean;
  /** The name for screen readers. Without it they read the whole title bar. */
  label?: string;
  navigationBlockContent?: ReactNode;
  withDividerTitle?: boolean;
  dialogContentChildren?: ReactNode;
  hideBackdrop?: boolean;
  /** Uses all the height of a desktop's window. Phones and tablets always do. */
  fullHeight?: boolean;
  dialogProps?: Partial<DialogProps>;
  classes?: Partial<
    Record<
      'dialogPaper' | 'navigationBlock' | 'contentBlock' | 'dialogTitle' | 'dividerTitle' | 'dialogContent',
      string
    >
  >;
  /** Components receive the prop `defaultClassName`. Children that are not React elements are dropped. */
  children?: ReactNode;
}

const join = (...names: (string | undefined)[]) => names.filter(Boolean).join(' ');

const withClassNames = (children: ReactNode) =>
  Children.map(children, (child) => {
    if (!isValidElement(child)) return null;
    const isPlain = typeof child.type === 'string';
    return isPlain
      ? child
      : cloneElement(child as ReactElement<{ defaultClassName: FrameClassNames }>, { defaultClassName });
  });

/** Two panes: navigation on the left, on the right a title over the content. */
export function DialogWithSplitter({
  isOpen,
  label,
  onClose,
  navigationBlockContent,
  dialogTitleChildren,
  withDividerTitle = false,
  dialogContentChildren,
  maxWidth = 'lg',
  fullWidth = true,
  fullScreen = false,
  hideBackdrop = false,
  fullHeight = false,
  disableEnforceFocus = false,
  isMobileScreen = false,
  isTabletScreen = false,
  isDesktopScreen = false,
  isWideScreen: _isWideScreen,
  dialogProps,
  classes = {},
  children,
  ...title
}: DialogWithSplitterProps) {
  const titleHeight =
    isMobileScreen || isTabletScreen ? DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE : DIALOG_SPLITTER_TITLE_HEIGHT;
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      maxWidth={maxWidth}
      fullWidth={fullWidth}
      fullScreen={fullScreen}
      disableEnforceFocus={disableEnforceFocus}
      slotProps={{
        backdrop: { invisible: hideBackdrop },
        paper: {
          className: classes.dialogPaper,
          ...(label && { 'aria-label': label, 'aria-labelledby': undefined }),
          sx: {
            flexDirection: 'row',
            overflow: 'hidden',
            height: isDesktopScreen && !fullHeight ? DIALOG_SPLITTER_HEIGHT : '100%',
            // People work here for long, and the page behind would shine through between the fields.
            backgroundColor: 'background.default',
          },
        },
      }}
      {...dialogProps}
    >
      {navigationBlockContent && (
        <Box
          className={classes.navigationBlock}
          sx={{
            flex: 'none',
            width: DIALOG_NAVIGATION_BLOCK_WIDTH,
            height: '100%',
            borderRight: 1,
            borderColor: 'divider',
          }}
        >
          {navigationBlockContent}
        </Box>
      )}
      <Box
        className={classes.contentBlock}
        sx={{
          position: 'relative',
          flex: 1,
          minWidth: 0,
          height: '100%',
          [`& .${defaultClassName.dialogTitle}`]: { height: titleHeight, px: isDesktopScreen ? 3 : 2 },
          [`& .${defaultClassName.dividerTitle}`]: {
            position: 'absolute',
            zIndex: Z_INDEX_CONST.RAISED,
            top: titleHeight,
            right: 0,
            left: 0,
          },
          [`& .${defaultClassName.dialogContent}`]: {
            height: `calc(100% - ${titleHeight}px)`,
            // A save button must not cover the line that is being typed.
            scrollPaddingBottom: SAVE_BUTTON_RISE,
            [LOW_WINDOW]: { scrollPaddingBottom: SAVE_BUTTON_LOW_RISE },
            ...hiddenScrollBar,
          },
        }}
      >
        {dialogTitleChildren && (
          <DialogTitleContent
            {...title}
            onClose={onClose}
            dialogTitleChildren={dialogTitleChildren}
            classes={{ dialogTitle: join(defaultClassName.dialogTitle, classes.dialogTitle) }}
          />
        )}
        {withDividerTitle && <Divider className={join(defaultClassName.dividerTitle, classes.dividerTitle)} />}
        {dialogContentChildren && (
          <Box
            tabIndex={0}
            className={join(defaultClassName.dialogContent, classes.dialogContent)}
            style={dialogTitleChildren ? undefined : { height: '100%' }}
          >
            {dialogContentChildren}
          </Box>
        )}
        {withClassNames(children)}
      </Box>
    </Dialog>
  );
}
