/** Scrolls without a scroll bar. Make the element focusable, or plain text in it cannot be scrolled by keyboard. */
export const hiddenScrollBar = {
  overflowY: 'auto',
  scrollbarWidth: 'none',
  '&::-webkit-scrollbar': { display: 'none' },
  outlineOffset: -2,
} as const;
