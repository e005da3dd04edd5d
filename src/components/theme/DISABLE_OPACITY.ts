/** Opacity of disabled controls. */
export const DISABLE_OPACITY = 0.32;
