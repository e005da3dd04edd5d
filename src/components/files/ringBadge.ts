import { black } from '../theme/colors/palette';

/** A ring over a picture lies on a dark disc, or it could not be seen on every photo. */
export const ringBadge = {
  '& .MuiCircularProgress-root': { borderRadius: '50%', bgcolor: black(0.6), color: 'common.white' },
  '& .MuiIconButton-root': { color: 'common.white' },
};
