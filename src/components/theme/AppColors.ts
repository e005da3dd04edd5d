/** Colours that screens use directly. */
export const AppColors = {
  STATE_OPENED: '#c4432f',
  STATE_COMPLETED: '#ad6400',
  STATE_VERIFIED: '#2b7f49',
  DEFAULT_LIGHT: '#a3aab4',
  DEFAULT_ACTIVE: '#2f5d8a',
  LIGHT_GRAY: '#d2d6dc',
  LIGHT_BACKGROUND: '#f9fafb',
  CONTRAST_COLOR: '#ffffff',
} as const;
