import type { ReactNode } from 'react';

export interface CommandMenuOption {
  /** Unique among its siblings. */
  id: string;
  /** One of `COMMAND_MENU_ITEM_GROUP`. */
  group?: string;
  title: string;
  icon?: ReactNode;
  disabled?: boolean;
  tooltipTitle?: string;
  onClick?: () => void;
  uiTestId?: string;
  /** The second level that the option opens. */
  data?: readonly CommandMenuOption[];
}

/** By the translation key of their group's title, in the order in which the groups are shown. */
export type GroupedOptions = Record<string, (CommandMenuOption & { groupTitle: string })[]>;
