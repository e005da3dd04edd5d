/** Scrolls without showing a bar. */
export const hiddenScrollBar = {
  overflowY: 'auto',
  scrollbarWidth: 'none',
  '&::-webkit-scrollbar': { display: 'none' },
} as const;
