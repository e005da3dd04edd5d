/** The current time in milliseconds. */
export const getNow = (): number => Date.now();
