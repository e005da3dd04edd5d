/** Blanks that keep "№ 14" in one line. Office programs write them, and a Mac into the names of its screenshots. */
const FIXED_BLANKS = /[\u00A0\u2007\u202F]/g;
/** Invisible characters of copied texts: places where a word may be broken, and marks of the writing direction. */
const INVISIBLE = /[\u00AD\u200B\u200E\u2060\u202A\u202C\uFEFF]/g;

/** A copied name as a keyboard would write it. A Mac copies "й" as two characters, which no typed search finds. */
export const asTyped = (name: string): string => name.normalize().replace(FIXED_BLANKS, ' ').replace(INVISIBLE, '');
