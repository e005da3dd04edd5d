import type { Theme } from '@mui/material/styles';
import { ThemeUtils } from '~/components/theme/ThemeUtils';

/** A status names its colour as the organisation likes: a path into the palette, any CSS colour, or nonsense. */
export function toStatusColor(theme: Theme, color: unknown): string | undefined {
  if (typeof color !== 'string') return undefined;
  return ThemeUtils.toThemeColor(theme, color) || (CSS.supports('color', color) ? color : undefined);
}
