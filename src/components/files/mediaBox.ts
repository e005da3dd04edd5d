import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

/** The square at the beginning of a row: a picture, an icon or a progress ring. */
export const mediaBox = {
  position: 'relative',
  display: 'grid',
  flex: 'none',
  placeItems: 'center',
  boxSizing: 'border-box',
  width: 56,
  height: 56,
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.SMALL,
  bgcolor: 'common.white',
  color: 'text.secondary',
  overflow: 'hidden',
} as const;
