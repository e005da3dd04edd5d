/** Blanks that keep "№ 14" in one line. Office programs write them, and a Mac into the names of its screenshots. */
const FIXED_BLANKS = /[\u00A0\u2007\u202F]/g;
/** Places where a word may be broken, and marks of the writing direction. Web pages, PDF files and address books hold them, and nobody sees them. */
const INVISIBLE = /[\u00AD\u200B\u200E\u2060\u202A\u202C\uFEFF]/g;

/** A copied name as a keyboard would write it: no typed search would find "й" in two characters, as a Mac copies it, or another blank. */
export const asTyped = (name: string): string => name.normalize().replace(FIXED_BLANKS, ' ').replace(INVISIBLE, '');
