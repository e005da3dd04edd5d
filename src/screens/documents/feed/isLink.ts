const LINK = /^(ftp|https?):\/\/[^ "]+$/;

/** True if the whole text is one web address. */
export const isLink = (text: string): boolean => LINK.test(text);
