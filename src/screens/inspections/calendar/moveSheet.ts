export const SHEET_STATE = { FULL_OPENED: 'fullOpened', HALF_OPENED: 'halfOpened', CLOSED: 'closed' } as const;

export type SheetState = (typeof SHEET_STATE)[keyof typeof SHEET_STATE];

const { FULL_OPENED, HALF_OPENED, CLOSED } = SHEET_STATE;

/** Returns the state after a drag. `offset` is how far down the finger has moved, px. */
export function moveSheet(state: SheetState, offset: number, isScrolledToTop: boolean): SheetState {
  const isDown = offset > 0;
  // Unless the content was scrolled to its top, the finger has scrolled it and not pulled the sheet.
  if (state === FULL_OPENED) return isDown && isScrolledToTop ? HALF_OPENED : FULL_OPENED;
  if (state === HALF_OPENED) return isDown ? CLOSED : FULL_OPENED;
  return isDown ? CLOSED : HALF_OPENED;
}
