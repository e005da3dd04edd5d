import { port } from './port';

/** In the demo mode, tells the user that this does not work there. */
export const refuseInDemo = port((): boolean => false);
