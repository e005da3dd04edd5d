/** The window widths at which the layout changes, px: `sm` starts tablets, `md` wide screens, `lg` desktops. */
export const BREAKPOINTS = { xs: 0, sm: 600, md: 960, lg: 1280, xl: 1920 } as const;
