/** The spring animation of sliding panels. */
export const ANIMATION_CONST = {
  transition: { type: 'spring', delay: 0, stiffness: 500, damping: 60, mass: 1 },
} as const;
