/** For elements that a choice brings under the pointer: the second tap of a double tap would choose again there. */
export const OUT_OF_REACH_AT_FIRST = {
  '@keyframes out-of-reach': { 'from, to': { pointerEvents: 'none' } },
  animation: 'out-of-reach 400ms',
};
