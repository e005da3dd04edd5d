export const INFO_COLOR_HUES = {
  50: '#e7f2f8',
  100: '#c5dfed',
  200: '#98c5df',
  300: '#67a8cd',
  400: '#3f8db9',
  500: '#25739f',
  600: '#1f6187',
  700: '#194f6e',
  800: '#133d55',
  900: '#0d2b3c',
} as const;
