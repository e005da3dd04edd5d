import { port } from './port';

/** Whether the user lets the app read where he is. */
export const isPositionAllowed = port((): boolean => false);
