/** Strings, because `sx` multiplies a bare number by the theme's own radius. */
export const CORNER_RADIUS = {
  /** Controls, cards and dialogs. */
  SMALL: '5px',
  /** Menus and other popups that hang from a button. */
  MEDIUM: '10px',
  /** Bottom sheets. */
  LARGE: '15px',
} as const;
