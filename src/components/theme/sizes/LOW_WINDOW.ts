/** What the keyboard leaves of a phone that is held sideways. */
export const LOW_WINDOW = '@media (height < 300px)';
/** Of a dialog, the field that is being typed in stays in view, and the rest scrolls. */
export const LEAST_CONTENT = { [LOW_WINDOW]: { minHeight: 112 } };
/** What the keyboard leaves of a small phone that is held upright. */
export const SHORT_WINDOW = '@media (height < 360px)';
