/*
 * Draws the current theme for inspection: a strip of shades for each hue, a sample line in each
 * text style and a grid of boxes with rising shadows. It has no state, and the shades come from
 * useTheme, so it shows whatever theme surrounds it.
 */
import Box from '@mui/material/Box';
import { useTheme } from '@mui/material/styles';
import Typography from '@mui/material/Typography';
import { t } from '../t';

/**
 * The "as const" here and on the steps keeps the literal types, without which palette[hue][step]
 * would not type-check.
 */
const HUES = ['primary', 'success', 'error', 'warning', 'info', 'grey'] as const;
const STEPS = [50, 100, 200, 300, 400, 500, 600, 700, 800, 900] as const;
const TEXTS = ['h4', 'h5', 'h6', 'subtitle1', 'subtitle2', 'body1', 'body2', 'button', 'caption'] as const;

/**
 * Six hues by ten steps make sixty swatches. The shadow levels are indexes into the theme's
 * shadows, where 24 is the highest by default.
 */
export function Theme() {
  const { palette } = useTheme();
  return (
    <>
      {HUES.map((hue) => (
        <Box key={hue} sx={{ display: 'flex', mb: 1 }}>
          {STEPS.map((step) => (
            <Box key={step} style={{ backgroundColor: palette[hue][step] }} sx={{ flex: 1, height: 32 }} />
          ))}
        </Box>
      ))}
      {TEXTS.map((variant) => (
        <Typography key={variant} variant={variant} component="p" sx={{ mt: 1 }}>
          {t('Корпус 3, монтаж перекрытий', 'Building 3, floor slabs')}
        </Typography>
      ))}
      <Box sx={{ display: 'grid', gridTemplateColumns: 'repeat(auto-fill, minmax(96px, 1fr))', gap: 3, mt: 3 }}>
        {[1, 2, 3, 4, 6, 8, 12, 16, 24].map((level) => (
          <Box
            key={level}
            sx={{ display: 'grid', placeItems: 'center', height: 64, bgcolor: 'background.paper', boxShadow: level }}
          >
            {level}
          </Box>
        ))}
      </Box>
    </>
  );
}
