import { alpha, type Theme } from '@mui/material/styles';

/** The background of a selected row, the same on hover and focus. */
export const selectedRow = ({ palette }: Theme) => ({
  '&&, &&:hover, &&.Mui-selected.Mui-focusVisible': {
    backgroundColor: alpha(palette.primary.main, palette.action.selectedOpacity),
  },
});
