import ArrowIcon from '@mui/icons-material/ArrowOutwardOutlined';
import PenIcon from '@mui/icons-material/GestureOutlined';
import CursorIcon from '@mui/icons-material/HighlightAltOutlined';
import LineIcon from '@mui/icons-material/HorizontalRuleOutlined';
import PinIcon from '@mui/icons-material/PlaceOutlined';
import MoveIcon from '@mui/icons-material/PanToolOutlined';
import PolygonIcon from '@mui/icons-material/PolylineOutlined';
import SquareIcon from '@mui/icons-material/CropSquareOutlined';
import TextIcon from '@mui/icons-material/TextFieldsOutlined';
import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import Paper from '@mui/material/Paper';
import Tooltip from '@mui/material/Tooltip';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { CircleIcon } from '~/components/icons/CircleIcon';
import { CloseIcon } from '~/components/icons/icons';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { CAFM_ACTION, type CafmToolId } from './CAFM_ACTION';
import type { CafmPresenter } from './CafmPresenter';

/** With the key of each title. */
const ACTIONS: readonly (readonly [id: CafmToolId, title: string, Icon: ComponentType])[] = [
  [CAFM_ACTION.MOVE, 'move', MoveIcon],
  [CAFM_ACTION.CURSOR, 'select', CursorIcon],
  [CAFM_ACTION.IMAGE, 'image', PinIcon],
  [CAFM_ACTION.ARROW, 'arrow', ArrowIcon],
  [CAFM_ACTION.LINE, 'line', LineIcon],
  [CAFM_ACTION.BOX, 'box', SquareIcon],
  [CAFM_ACTION.CIRCLE, 'circle', CircleIcon],
  [CAFM_ACTION.CROSS, 'cross', CloseIcon],
  [CAFM_ACTION.PEN, 'pen', PenIcon],
  [CAFM_ACTION.POLYGON, 'polygon', PolygonIcon],
  [CAFM_ACTION.TEXT, 'text', TextIcon],
];

const BAR = {
  display: 'flex',
  width: 'max-content',
  maxWidth: '100%',
  overflowX: 'auto',
  scrollbarWidth: 'none',
  '&::-webkit-scrollbar': { display: 'none' },
} as const;

interface Props {
  presenter: CafmPresenter;
  isWideScreen: boolean;
}

/** The tools over the upper edge of a drawing. */
export const CafmToolbar = observer(({ presenter, isWideScreen }: Props) => {
  const t = useTexts();
  return (
    <Box
      sx={{
        position: 'absolute',
        zIndex: Z_INDEX_CONST.TOOLS,
        inset: '8px 8px auto',
        display: 'flex',
        justifyContent: isWideScreen ? 'center' : 'start',
        pointerEvents: 'none',
      }}
    >
      <Paper role="toolbar" variant="outlined" sx={{ ...BAR, pointerEvents: 'auto' }}>
        {ACTIONS.map(([id, title, Icon]) => {
          const isSelected = id === presenter.selectedActionId;
          const name = t(`common:cafm.actions.${title}`);
          return (
            // The hint lies over the drawing. Interactive, it would take the stroke that begins there.
            <Tooltip key={id} describeChild disableInteractive title={name}>
              <span>
                <IconButton
                  aria-label={name}
                  aria-pressed={isSelected}
                  // Marks need a drawing to lie on.
                  disabled={!presenter.isLoaded}
                  onClick={() => presenter.onClickAction(id)}
                  sx={{ width: 48, height: 48, color: isSelected ? 'warning.500' : undefined }}
                >
                  <Icon />
                </IconButton>
              </span>
            </Tooltip>
          );
        })}
      </Paper>
    </Box>
  );
});
