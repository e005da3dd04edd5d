import type { Theme } from '@mui/material/styles';

export const ThemeUtils = {
  /** The colour of a palette path that arrives as data, such as "states.opened"; empty when it names none. */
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
