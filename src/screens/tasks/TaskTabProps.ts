import type { BoxProps } from '@mui/material/Box';
import type { ActionItem } from '~/components/dialogs/parts/ActionItem';
import type { TabProps } from '~/components/dialogs/parts/TabProps';

/** What every tab of the task dialog receives besides its presenter. */
export interface TaskTabProps extends TabProps {
  title?: string;
  actions?: readonly ActionItem[];
  /** For the element that scrolls. */
  dialogContentProps?: BoxProps;
}
