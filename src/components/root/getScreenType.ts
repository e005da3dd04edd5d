import { observable, runInAction } from 'mobx';
import { BREAKPOINTS } from '../theme/sizes/BREAKPOINTS';

export interface ScreenType {
  isMobileScreen: boolean;
  isTabletScreen: boolean;
  isDesktopScreen: boolean;
  /** From 960 px. For 600 px and wider, use `!isMobileScreen` or `withTabletOrWider`. */
  isWideScreen: boolean;
}

const { sm, md, lg } = BREAKPOINTS;

/** From 960 to 1279 px a window is wide, but neither a tablet's nor a desktop's. */
const QUERIES: Readonly<Record<keyof ScreenType, string>> = {
  isMobileScreen: `(width < ${sm}px)`,
  isTabletScreen: `(${sm}px <= width < ${md}px)`,
  isDesktopScreen: `(width >= ${lg}px)`,
  isWideScreen: `(width >= ${md}px)`,
};

let current: ScreenType | undefined;

function follow(): ScreenType {
  const type = observable({} as ScreenType);
  for (const [name, query] of Object.entries(QUERIES) as [keyof ScreenType, string][]) {
    const match = matchMedia(query);
    const set = () => runInAction(() => (type[name] = match.matches));
    match.addEventListener('change', set);
    set();
  }
  return type;
}

/** The size class of the window. It is observable: an `observer` that reads it renders again when it changes. */
export const getScreenType = (): Readonly<ScreenType> => (current ??= follow());
