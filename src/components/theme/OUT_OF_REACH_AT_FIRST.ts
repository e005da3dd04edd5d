/** For elements that a tap brings under the finger: a second tap, meant for what was there before, would press them. */
export const OUT_OF_REACH_AT_FIRST = {
  '@keyframes out-of-reach': { 'from, to': { pointerEvents: 'none' } },
  animation: 'out-of-reach 400ms',
};
