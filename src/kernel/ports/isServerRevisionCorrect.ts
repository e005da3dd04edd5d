import { port } from './port';

/** Whether the app can work with the server's revision; if not, only the settings open. */
export const isServerRevisionCorrect = port((): boolean => true);
