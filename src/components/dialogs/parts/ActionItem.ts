import type { ReactNode } from 'react';

/** A command of a tab: an icon in the title bar on desktops, a labelled button at the bottom elsewhere. */
export interface ActionItem {
  tooltipTitle: string;
  icon: ReactNode;
  onClick?: () => void;
  disabled?: boolean;
  useTooltip?: boolean;
  selected?: boolean;
  selectedColor?: string;
  color?: string;
  hotKey?: string;
  uiTestId?: string;
  isAnchor?: boolean;
}
