import { port } from './port';

/** Whether lists show archived items too. */
export const isRestoreMode = port((): boolean => false);
