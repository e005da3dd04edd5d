import { port } from './port';

/** Ends the session and removes the user's data from the device, unsent changes included. */
export const logOut = port((): void => {});
