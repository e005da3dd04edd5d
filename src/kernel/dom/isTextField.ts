const FIELDS = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])';
const WITHOUT_TEXT = '[type=checkbox], [type=radio], [type=button], [type=submit], [type=range], [type=file]';

/** True if `target` is in a field that takes typed text. */
export const isTextField = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest(FIELDS)?.matches(WITHOUT_TEXT) === false;
