/** For what comes to lie under the pointer with a choice: the second tap of a double tap would choose again. */
export const OUT_OF_REACH_AT_FIRST = {
  '@keyframes out-of-reach': { 'from, to': { pointerEvents: 'none' } },
  animation: 'out-of-reach 400ms',
};
