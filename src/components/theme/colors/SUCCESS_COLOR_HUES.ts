export const SUCCESS_COLOR_HUES = {
  50: '#e8f3ec',
  100: '#c8e2d1',
  200: '#9dcbae',
  300: '#6fb188',
  400: '#479766',
  500: '#2b7a47',
  600: '#24683c',
  700: '#1d5531',
  800: '#164226',
  900: '#0f2f1b',
} as const;

export const SUCCESS_COLOR_HUE_MAIN = 500;
export const SUCCESS_COLOR_HUE_LIGHT = 400;
export const SUCCESS_COLOR_HUE_DARK = 600;
