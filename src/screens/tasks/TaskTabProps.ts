import type { BoxProps } from '@mui/material/Box';
import type { ActionItem } from '~/components/dialogs/ActionItem';
import type { TabProps } from '~/components/dialogs/TabProps';

/** What every tab of the task dialog receives besides its presenter. */
export interface TaskTabProps extends TabProps {
  title?: string;
  actions?: readonly ActionItem[];
  /** For the element that scrolls. */
  dialogContentProps?: BoxProps;
}
