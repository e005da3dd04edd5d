type Places = readonly (readonly [element: Element, top: number])[];

/** How far the elements around a field are scrolled. */
function readPlaces(field: Element | null): Places {
  const places: [Element, number][] = [];
  for (let at = field?.parentElement; at; at = at.parentElement) places.push([at, at.scrollTop]);
  return places;
}

/**
 * A phone's keyboard holds the last word back until its field is left. The browser then writes the word, and scrolls back to the field. Whoever
 * had scrolled on to "Save" pressed nothing, because the button moved away from his finger.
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
