import { alpha, type Theme } from '@mui/material/styles';

/** The background of a row that is chosen, whatever the pointer and the focus do. */
export const selectedRow = ({ palette }: Theme) => ({
  '&&, &&:hover, &&.Mui-selected.Mui-focusVisible': {
    backgroundColor: alpha(palette.primary.main, palette.action.selectedOpacity),
  },
});
