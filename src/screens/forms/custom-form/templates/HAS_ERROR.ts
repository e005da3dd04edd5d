/** The class of a field with a message, to which a failed submit scrolls. */
export const HAS_ERROR = 'has-error';
