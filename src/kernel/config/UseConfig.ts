import { makeUseConfig } from './makeUseConfig';

export type UseConfig = ReturnType<typeof makeUseConfig>;

/** Switches the app between the configurations of organisations. */
export const UseConfig: UseConfig = makeUseConfig();
