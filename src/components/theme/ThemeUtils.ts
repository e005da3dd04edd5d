import type { Theme } from '@mui/material/styles';

export const ThemeUtils = {
  /** Resolves a palette path from server data, such as "states.opened". Returns "" if the path is not a colour. */
  toThemeColor(theme: Theme, path?: string | null): string {
    const steps = path?.split('.') ?? [];
    if (steps.length < 2) return '';
    const found = steps.reduce<unknown>(
      (group, step) => (group && Object.hasOwn(group, step) ? (group as Record<string, unknown>)[step] : undefined),
      theme.palette,
    );
    return typeof found === 'string' ? found : '';
  },
};
