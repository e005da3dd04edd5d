import { createTheme } from '@mui/material/styles';
import { BREAKPOINTS } from './sizes/BREAKPOINTS';
import { components } from './components';
import { palette } from './colors/palette';
import { shadows } from './shadows';
import { typography } from './typography';

/** The theme of the newer screens. The older pages get the same values through `cssTokens`. */
export const BaseTheme = createTheme({
  breakpoints: { values: BREAKPOINTS },
  palette,
  typography,
  shadows,
  components,
});
