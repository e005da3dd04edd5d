import { createTheme } from '@mui/material/styles';
import { components } from './components';
import { palette } from './palette';
import { shadows } from './shadows';
import { typography } from './typography';

/** The one look of the newer screens. */
export const BaseTheme = createTheme({
  breakpoints: { values: { xs: 0, sm: 600, md: 960, lg: 1280, xl: 1920 } },
  palette,
  typography,
  shadows,
  components,
});
