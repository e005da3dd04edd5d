import type { ComponentType } from 'react';
import { withMediaQuery } from './withMediaQuery';

/** Passes `isTabletOrWider`, which is true from 600 px. `getScreenType().isWideScreen` is true from 960 px. */
export const withTabletOrWider = <Props extends { isTabletOrWider?: boolean }>(Component: ComponentType<Props>) =>
  withMediaQuery(Component, (theme) => theme.breakpoints.up('sm'), 'isTabletOrWider');
