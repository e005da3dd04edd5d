import { observable, runInAction } from 'mobx';

export interface ScreenType {
  isMobileScreen: boolean;
  isTabletScreen: boolean;
  isDesktopScreen: boolean;
  isWideScreen: boolean;
}

/** From 960 to 1279 px a window is wide, but neither a tablet's nor a desktop's. */
const QUERIES: Readonly<Record<keyof ScreenType, string>> = {
  isMobileScreen: '(width < 600px)',
  isTabletScreen: '(600px <= width < 960px)',
  isDesktopScreen: '(width >= 1280px)',
  isWideScreen: '(width >= 960px)',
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

/** The class of the window. Components that read it are observers: so they follow the window's size. */
export const getScreenType = (): Readonly<ScreenType> => (current ??= follow());
