import Check from '@mui/icons-material/Check';
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import CircularProgress from '@mui/material/CircularProgress';
import { AnimatePresence, motion } from 'motion/react';
import { useEffect, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { ANIMATION_CONST } from '../../theme/ANIMATION_CONST';
import { LOW_WINDOW } from '../../theme/sizes/LOW_WINDOW';
import { Z_INDEX_CONST } from '../../theme/Z_INDEX_CONST';
import type { ScreenFlags } from './ScreenFlags';

export interface SaveButtonProps extends Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen' | 'isWideScreen'> {
  isShow: boolean;
  isLoading?: boolean;
  isChangesSaved?: boolean;
  onClick?: () => void;
}

/** How far the button's upper edge rises over the lower edge of the dialog, px. What it must not cover ends above. */
export const SAVE_BUTTON_RISE = 96 + 16;
export const SAVE_BUTTON_LOW_RISE = 56;

/** Slides into a dialog that has unsaved changes. It stays clickable while saving: there may be new changes. */
export function SaveButton({ isShow, isLoading, isChangesSaved, isWideScreen, onClick }: SaveButtonProps) {
  const text = useTexts();
  const button = useRef<HTMLButtonElement>(null);
  useEffect(() => {
    const clicked = button.current;
    // After a press by key, `LostFocus` gives the focus to the last field.
    if (isShow || clicked !== document.activeElement || clicked?.matches(':focus-visible')) return;
    // If the focus went with the button, Escape would no longer close the dialog.
    clicked?.closest<HTMLElement>('[tabindex="-1"]')?.focus();
  }, [isShow]);
  const label = text(isChangesSaved ? 'common:common.changesSaved' : 'common:common.saveChanges');
  return (
    <AnimatePresence initial={false}>
      {isShow && (
        <motion.div
          className="floating-save"
          initial={{ y: '100%', opacity: 0 }}
          animate={{ y: 0, opacity: 1 }}
          exit={{ y: '100%', opacity: 0 }}
          {...ANIMATION_CONST}
          style={{
            position: 'absolute',
            right: 0,
            bottom: 0,
            left: 0,
            zIndex: Z_INDEX_CONST.STICKY,
            height: SAVE_BUTTON_RISE,
            pointerEvents: 'none',
          }}
        >
          <Box
            sx={{
              display: 'flex',
              justifyContent: 'center',
              px: 2,
              [LOW_WINDOW]: { pt: `${SAVE_BUTTON_RISE - SAVE_BUTTON_LOW_RISE}px` },
            }}
          >
            <Button
              ref={button}
              variant="contained"
              color={isChangesSaved ? 'success' : 'primary'}
              size="large"
              data-ui-test="applyChangeButton"
              aria-label={label}
              aria-busy={isLoading}
              startIcon={isChangesSaved && <Check />}
              onClick={onClick}
              sx={{
                minWidth: 240,
                width: isWideScreen ? undefined : '100%',
                boxShadow: 6,
                pointerEvents: 'auto',
                ...(isChangesSaved && { '&:hover': { bgcolor: 'success.main' } }),
              }}
            >
              {isLoading ? <CircularProgress size={24} sx={{ color: 'background.paper' }} /> : label}
            </Button>
          </Box>
        </motion.div>
      )}
    </AnimatePresence>
  );
}
