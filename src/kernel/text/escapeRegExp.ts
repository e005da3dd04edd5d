const SPECIAL_CHARACTERS = /[-[\]/{}()*+?.\\^$|]/g;

/** The pattern that finds a text as it stands. */
export const escapeRegExp = (text: string): string => text.replace(SPECIAL_CHARACTERS, '\\$&');
