/** Steel blue. Step 0 is the colour of text on a primary background. */
export const PRIMARY_COLOR_HUES = {
  0: '#ffffff',
  50: '#eaf0f6',
  100: '#cfdce9',
  200: '#a9c0d7',
  300: '#7f9fc0',
  400: '#547fa9',
  500: '#2f5d8a',
  600: '#274e74',
  700: '#1f405f',
  800: '#183249',
  900: '#112434',
} as const;

export const PRIMARY_COLOR_HUE_MAIN = 500;
export const PRIMARY_COLOR_HUE_LIGHT = 400;
export const PRIMARY_COLOR_HUE_DARK = 600;
export const PRIMARY_CONTRAST_TEXT = 0;
