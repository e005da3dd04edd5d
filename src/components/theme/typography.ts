import type { TypographyVariantsOptions } from '@mui/material/styles';

const text = (size: number, lineHeight: number, fontWeight: number, spacing?: number) => ({
  fontSize: size,
  lineHeight: `${lineHeight}px`,
  fontWeight,
  ...(spacing && { letterSpacing: `${spacing}px` }),
});

export const typography: TypographyVariantsOptions = {
  fontFamily: 'Inter, sans-serif, Roboto, "Helvetica Neue", Arial',
  h4: text(32, 40, 700),
  h5: text(24, 32, 700),
  h6: text(20, 32, 700),
  subtitle1: text(16, 24, 600, -0.2),
  subtitle2: text(14, 20, 600, -0.2),
  body1: text(16, 24, 400, -0.2),
  body2: text(14, 20, 400, -0.1),
  button: { ...text(14, 24, 500), textTransform: 'none' },
  caption: text(12, 16, 500, -0.2),
};
