import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { AnimatePresence, motion } from 'motion/react';
import { ANIMATION_CONST } from '~/components/theme/ANIMATION_CONST';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';

interface Props {
  isShown: boolean;
  title: string;
  onClick: () => void;
}

const HIDDEN = { y: '100%', opacity: 0 };

/** Slides in over the lower edge of a drawing once there is something to save. */
export const SlidingButton = ({ isShown, title, onClick }: Props) => (
  <AnimatePresence initial={false}>
    {isShown && (
      <motion.div
        className="bottom-bar"
        initial={HIDDEN}
        animate={{ y: 0, opacity: 1 }}
        exit={HIDDEN}
        {...ANIMATION_CONST}
        style={{ position: 'absolute', inset: 'auto 0 0', zIndex: Z_INDEX_CONST.TOOLS, pointerEvents: 'none' }}
      >
        <Box sx={{ display: 'flex', justifyContent: 'center', p: 2, pb: { xs: 2, md: 4 } }}>
          <Button
            variant="contained"
            color="primary"
            size="large"
            data-ui-test="saveButton"
            onClick={onClick}
            sx={{ minWidth: 240, minHeight: 48, boxShadow: 6, pointerEvents: 'auto' }}
          >
            {title}
          </Button>
        </Box>
      </motion.div>
    )}
  </AnimatePresence>
);
