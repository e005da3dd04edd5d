/** For a field of one line. The browser drops line breaks there, which joins the words around them. */
export const toOneLine = (text: string): string => text.replace(/[\r\n]+/g, ' ');
