/** Names of physical keys, as in the `code` of a key event. */
export const KeyCode = {
  ENTER: 'Enter',
  ARROW_UP: 'ArrowUp',
  ARROW_DOWN: 'ArrowDown',
  SPACE: 'Space',
  KeyA: 'KeyA',
  KeyC: 'KeyC',
  KeyF: 'KeyF',
  KeyK: 'KeyK',
  KeyI: 'KeyI',
} as const;
