import { makeUseConfig } from './makeUseConfig';

/** Switches the app between the configurations of organisations. */
export const UseConfig = makeUseConfig();
