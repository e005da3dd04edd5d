import { port } from './port';

/** In demo mode, shows a notice that the action is not available, and returns true. */
export const refuseInDemo = port((): boolean => false);
