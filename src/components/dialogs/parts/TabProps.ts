import type { ReactNode } from 'react';
import type { FrameClassNames } from './defaultClassName';
import type { ScreenFlags } from './ScreenFlags';

export interface TabProps extends ScreenFlags {
  onClose?: () => void;
  tabsMenuButton?: ReactNode;
  defaultClassName?: FrameClassNames;
}
