/** Scrolls without showing a bar. Who has it takes the focus too, or the keys could not scroll a plain text. */
export const hiddenScrollBar = {
  overflowY: 'auto',
  scrollbarWidth: 'none',
  '&::-webkit-scrollbar': { display: 'none' },
  outlineOffset: -2,
} as const;
