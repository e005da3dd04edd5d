import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import Skeleton from '@mui/material/Skeleton';
import { ADDITIONAL_COLOR } from '../../theme/colors/ADDITIONAL_COLOR';
import { DISABLE_OPACITY } from '../../theme/DISABLE_OPACITY';
import { Z_INDEX_CONST } from '../../theme/Z_INDEX_CONST';
import type { ActionItem } from './ActionItem';

/** In pixels. */
export const NAVIGATION_HEIGHT = 60;
export const ACTION_BAR_SKELETON_CIRCLE = 16;
export const ACTION_BAR_SKELETON_TEXT_HEIGHT = 12;

interface Props {
  actions?: readonly ActionItem[];
  isLoading?: boolean;
}

const colorOf = ({ selected, selectedColor, disabled, color }: ActionItem) => {
  if (selected) return selectedColor;
  return disabled ? ADDITIONAL_COLOR.surfaceDisable : (color ?? ADDITIONAL_COLOR.surfaceMediumEmphasis);
};

const column = { display: 'flex', flex: 1, flexDirection: 'column', alignItems: 'center', justifyContent: 'center' };

/** The actions of a tab along the bottom of narrow screens. */
export function DialogBottomNavigation({ actions = [], isLoading = false }: Props) {
  if (isLoading && !actions.length) return null;
  return (
    <Box
      className="bottom-bar"
      sx={{
        position: 'fixed',
        right: 0,
        bottom: 0,
        left: 0,
        zIndex: Z_INDEX_CONST.RAISED,
        display: 'flex',
        boxSizing: 'content-box',
        height: NAVIGATION_HEIGHT,
        // With large letters the actions are wider than the screen.
        overflowX: 'auto',
        scrollbarWidth: 'none',
        pb: 'env(safe-area-inset-bottom)',
        bgcolor: 'background.paper',
        boxShadow: 2,
      }}
    >
      {actions.map((item) =>
        isLoading ? (
          <Box key={item.tooltipTitle} sx={{ ...column, gap: 0.5, px: 1 }}>
            <Skeleton variant="circular" width={ACTION_BAR_SKELETON_CIRCLE} height={ACTION_BAR_SKELETON_CIRCLE} />
            <Skeleton variant="text" width="100%" height={ACTION_BAR_SKELETON_TEXT_HEIGHT} />
          </Box>
        ) : (
          <ButtonBase
            key={item.tooltipTitle}
            aria-pressed={item.selected}
            data-ui-test={item.uiTestId}
            disabled={item.disabled}
            onClick={item.onClick}
            style={{ color: colorOf(item), opacity: item.disabled && item.selected ? DISABLE_OPACITY : undefined }}
            sx={{
              ...column,
              gap: 0.5,
              minWidth: 'max-content',
              px: 0.5,
              typography: 'caption',
              '&.Mui-focusVisible': { outlineOffset: -2 },
            }}
          >
            {item.icon}
            {item.tooltipTitle}
          </ButtonBase>
        ),
      )}
    </Box>
  );
}
