import type { ReactNode } from 'react';
import type { FrameClassNames } from './defaultClassName';
import type { ScreenFlags } from './ScreenFlags';

/** What the element of a tab receives. */
export interface TabProps extends ScreenFlags {
  onClose?: () => void;
  tabsMenuButton?: ReactNode;
  defaultClassName?: FrameClassNames;
}
