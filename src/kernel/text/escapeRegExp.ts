const SPECIAL_CHARACTERS = /[-[\]/{}()*+?.\\^$|]/g;

/** Escapes a text for use as a literal in a regular expression. */
export const escapeRegExp = (text: string): string => text.replace(SPECIAL_CHARACTERS, '\\$&');
