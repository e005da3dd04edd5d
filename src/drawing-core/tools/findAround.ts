/** The nearest element at or above an event's target that a selector names. */
export const findAround = ({ target }: Event, selector: string): HTMLElement | undefined =>
  (target instanceof Element && target.closest<HTMLElement>(selector)) || undefined;
