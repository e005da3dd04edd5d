import Box from '@mui/material/Box';
import { Dialog, type DialogProps } from '../root/Dialog';
import DialogContent, { type DialogContentProps } from '@mui/material/DialogContent';
import Divider from '@mui/material/Divider';
import { type KeyboardEvent, type ReactNode, type RefObject, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { hiddenScrollBar } from '../dialogs/parts/hiddenScrollBar';
import type { ScreenFlags } from '../dialogs/parts/ScreenFlags';
import { moveThroughRows } from '../lists/moveThroughRows';
import { SearchWithCancelButton } from '../lists/search/SearchWithCancelButton';
import { DIALOG_WITH_SEARCH_TITLE_HEIGHT, DIALOG_WITH_SEARCH_TITLE_HEIGHT_MOBILE } from './searchDialogSizes';

export interface DialogWithSearchProps extends Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen'> {
  isOpen: boolean;
  onClose: () => void;
  /** Called by a step back instead of `onClose`. */
  onBack?: () => void;
  searchValue: string;
  onChangeSearchValue: (text: string) => void;
  searchPlaceholder?: string;
  onKeyPress?: (event: KeyboardEvent) => void;
  searchRef?: RefObject<HTMLInputElement | null>;
  scrollType?: DialogProps['scroll'];
  /** Makes the backdrop invisible. It still takes clicks. */
  hideBackdrop?: boolean;
  classes?: { dialogPaper?: string; dialogTitle?: string; dialogContent?: string };
  /** Styles for the whole dialog, as an alternative to `classes`. */
  sx?: object;
  dialogContentProps?: DialogContentProps;
  children?: ReactNode;
}

/** Leaves the page's header in view. */
const NARROW_TOP = 52;

/** A dialog whose title is a search field. The arrow keys lead from there through its content. */
export function DialogWithSearch({
  isOpen,
  onClose,
  onBack,
  searchValue,
  onChangeSearchValue,
  searchPlaceholder,
  onKeyPress,
  searchRef,
  scrollType,
  hideBackdrop = false,
  isMobileScreen,
  isTabletScreen,
  classes = {},
  sx,
  dialogContentProps,
  children,
}: DialogWithSearchProps) {
  const t = useTexts();
  const content = useRef<HTMLDivElement>(null);
  const height = isMobileScreen ? DIALOG_WITH_SEARCH_TITLE_HEIGHT_MOBILE : DIALOG_WITH_SEARCH_TITLE_HEIGHT;
  return (
    <Dialog
      fullWidth
      open={isOpen}
      onClose={() => onClose()}
      onBack={onBack}
      scroll={scrollType}
      slotProps={{
        backdrop: { invisible: hideBackdrop },
        paper: {
          className: classes.dialogPaper,
          'aria-label': searchPlaceholder ?? t('common.search'),
          onKeyDown: (event: KeyboardEvent<HTMLElement>) => moveThroughRows(event, content.current),
        },
      }}
      sx={{ top: isMobileScreen || isTabletScreen ? NARROW_TOP : 0, ...sx }}
    >
      <Box
        className={classes.dialogTitle}
        sx={{ display: 'flex', flex: 'none', alignItems: 'center', height, px: isMobileScreen ? 0.5 : 1 }}
      >
        <SearchWithCancelButton
          autoFocus
          startIcon
          inputRef={searchRef}
          value={searchValue}
          placeholder={searchPlaceholder}
          onChange={onChangeSearchValue}
          onKeyPress={onKeyPress}
          onClose={onClose}
          sx={{ '& input': { pl: isMobileScreen ? 1.5 : 2 } }}
        />
      </Box>
      <Divider />
      {children && (
        <DialogContent
          ref={content}
          className={classes.dialogContent}
          sx={{ position: 'relative', p: 0, overflowX: 'hidden', scrollBehavior: 'smooth', ...hiddenScrollBar }}
          {...dialogContentProps}
        >
          {children}
        </DialogContent>
      )}
    </Dialog>
  );
}
