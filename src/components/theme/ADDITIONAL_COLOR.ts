/** Texts at three levels of emphasis, and the surfaces they stand on. */
export const ADDITIONAL_COLOR = {
  surfaceHighEmphasis: '#23282f',
  surfaceMediumEmphasis: '#59616c',
  surfaceDisable: '#9aa1ab',
  greySurface: '#f4f5f7',
  whiteSurface: '#ffffff',
  background: '#eceef1',
} as const;
