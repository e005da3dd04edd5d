import { COMMON_COLOR } from './COMMON_COLOR';
import { GREY_COLOR_HUES } from './GREY_COLOR_HUES';

/** Text colours at three levels of emphasis, and the background colours. */
export const ADDITIONAL_COLOR = {
  surfaceHighEmphasis: GREY_COLOR_HUES[900],
  surfaceMediumEmphasis: GREY_COLOR_HUES[600],
  surfaceDisable: '#9aa1ab',
  greySurface: GREY_COLOR_HUES[100],
  whiteSurface: COMMON_COLOR.WHITE,
  background: '#eceef1',
} as const;
