import { port } from './port';

/** The path of the sheet that is open in the plan editor; "/" when none is. */
export const currentSheetPath = port((): string => '/');
