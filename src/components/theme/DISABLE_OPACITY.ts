export const DISABLE_OPACITY = 0.32;
