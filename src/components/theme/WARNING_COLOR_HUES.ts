export const WARNING_COLOR_HUES = {
  50: '#fdf3e3',
  100: '#f9e0b8',
  200: '#f2c881',
  300: '#e8ad4a',
  400: '#da9122',
  500: '#c37400',
  600: '#a36100',
  700: '#854f00',
  800: '#683e00',
  900: '#4b2d00',
} as const;
