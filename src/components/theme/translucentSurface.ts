import { alpha } from '@mui/material/styles';
import { ADDITIONAL_COLOR } from './colors/ADDITIONAL_COLOR';
import { isWebkitBrowserPrefix } from './isWebkitBrowserPrefix';
import { PRIMARY_COLOR_HUES, PRIMARY_CONTRAST_TEXT } from './colors/PRIMARY_COLOR_HUES';

const BLUR = 'blur(10px)';

/** The background of dialogs, popovers and sheets. */
export const translucentSurface = (isTranslucent = isWebkitBrowserPrefix) => ({
  backgroundColor: isTranslucent ? alpha(PRIMARY_COLOR_HUES[PRIMARY_CONTRAST_TEXT], 0.7) : ADDITIONAL_COLOR.greySurface,
  backdropFilter: BLUR,
  WebkitBackdropFilter: BLUR,
});
