export const GREY_COLOR_HUES = {
  50: '#f9fafb',
  100: '#f4f5f7',
  200: '#e6e8ec',
  300: '#d2d6dc',
  400: '#a3aab4',
  500: '#79818d',
  600: '#59616c',
  700: '#424952',
  800: '#2f353d',
  900: '#23282f',
} as const;
