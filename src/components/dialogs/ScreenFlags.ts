import type { ScreenType } from '../root/getScreenType';

/** The class of the window, which screens pass on to the frames. */
export type ScreenFlags = Partial<ScreenType>;
