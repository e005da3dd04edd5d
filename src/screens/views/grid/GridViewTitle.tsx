import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { getText, ValueText } from '../display/ValueText';
import type { GridRenderItem } from './GridRenderItem';

export const GridViewTitle = ({ title, caption }: Pick<GridRenderItem, 'title' | 'caption'>) => (
  <Box sx={{ flex: 1, minWidth: 0 }}>
    {caption && (
      <Typography
        variant="caption"
        component="div"
        noWrap
        sx={(theme) => ({ color: ThemeUtils.toThemeColor(theme, caption.color) || 'text.secondary' })}
      >
        {getText(caption)}
      </Typography>
    )}
    <ValueText text={title} variant="subtitle1" noWrap />
  </Box>
);
