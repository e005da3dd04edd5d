export const ERROR_COLOR_HUES = {
  50: '#fbecea',
  100: '#f4cfca',
  200: '#e9a79e',
  300: '#db7b6f',
  400: '#c95547',
  500: '#b33a2b',
  600: '#9a3124',
  700: '#7f281d',
  800: '#641f17',
  900: '#491610',
} as const;

export const ERROR_COLOR_HUE_MAIN = 500;
