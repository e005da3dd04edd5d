import Box from '@mui/material/Box';
import { alpha, type Theme } from '@mui/material/styles';
import { observer } from 'mobx-react-lite';
import { Picture } from '~/components/files/Picture';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { GridImage, GridImages } from './GridRenderItem';
import { getImageCount } from './gridSizes';

interface Props {
  field: GridImages;
  /** The width of the card, px. */
  width: number;
  getUrl: (image: GridImage) => string;
}

const HEIGHT_PX = 80;

const CENTERED = { display: 'grid', placeItems: 'center' };
const FRAME = { height: HEIGHT_PX, borderRadius: CORNER_RADIUS.MEDIUM };
const EMPTY = { ...FRAME, ...CENTERED, border: 1, borderColor: 'divider', color: 'text.secondary' };
const SHADE = {
  ...CENTERED,
  position: 'absolute',
  inset: 0,
  bgcolor: (theme: Theme) => alpha(theme.palette.common.black, 0.5),
  color: 'common.white',
};

/** As many pictures as fit side by side. The last one tells how many more there are. */
export const ViewImageField = observer(({ field: { images = [], placeholder }, width, getUrl }: Props) => {
  if (!images.length) return <Box sx={EMPTY}>{placeholder}</Box>;
  const shown = images.slice(0, getImageCount(width));
  const rest = images.length - shown.length;
  return (
    <Box sx={{ display: 'grid', gridAutoColumns: 'minmax(0, 1fr)', gridAutoFlow: 'column', gap: 1 }}>
      {shown.map((image, index) => (
        <Box key={index} sx={{ ...FRAME, position: 'relative', overflow: 'hidden', bgcolor: 'grey.200' }}>
          <Picture url={getUrl(image)} name="" fallback={null} />
          {rest > 0 && index === shown.length - 1 && <Box sx={SHADE}>+ {rest}</Box>}
        </Box>
      ))}
    </Box>
  );
});
