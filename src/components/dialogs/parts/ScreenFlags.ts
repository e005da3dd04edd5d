import type { ScreenType } from '../../root/getScreenType';

/** The window's size class, which screens pass on to dialogs. */
export type ScreenFlags = Partial<ScreenType>;
