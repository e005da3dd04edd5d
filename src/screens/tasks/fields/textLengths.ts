/** The server refuses longer texts. */
export const TITLE_LENGTH = 2000;
export const TEXT_LENGTH = 16_500;
