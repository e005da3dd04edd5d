type Places = readonly (readonly [element: Element, top: number])[];

/** How far the elements around a field are scrolled. */
function readPlaces(field: Element | null): Places {
  const places: [Element, number][] = [];
  for (let at = field?.parentElement; at; at = at.parentElement) places.push([at, at.scrollTop]);
  return places;
}

/**
 * A phone's keyboard writes the last word when its field is left, and the browser scrolls back to the field. The
 * pressed button would move away from the finger.
 */
export function keepPressedInPlace(): void {
  let isComposing = false;
  /** Empty unless something else than the field is being pressed. */
  let places: Places = [];
  const listen = (type: string, react: (event: Event) => void) => addEventListener(type, react, true);
  listen('compositionstart', () => (isComposing = true));
  listen('compositionend', () => (isComposing = false));
  listen('mousedown', ({ target }) => {
    const field = document.activeElement;
    places = isComposing && target !== field ? readPlaces(field) : [];
  });
  listen('mouseup', () => (places = []));
  listen('focusout', () => {
    for (const [element, top] of places) if (element.scrollTop !== top) element.scrollTop = top;
  });
}
