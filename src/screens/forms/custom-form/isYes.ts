/** Whether a check box has a tick. Other programs write "0" or "false" for no. */
export const isYes = (value: unknown): boolean => Boolean(value) && value !== '0' && value !== 'false';
