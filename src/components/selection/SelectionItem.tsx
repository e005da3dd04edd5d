import type { ReactNode } from 'react';
import { TaskIcon } from '../icons/icons';
import { selectedRow } from '../lists/selectedRow';
import { TwoActionsListItem } from '../lists/items/TwoActionsListItem';
import type { ViewRecord } from './ViewRecord';

interface Props<Item> {
  item: Item;
  title?: ReactNode;
  icon?: ReactNode;
  onClick?: (item: Item) => void;
}

/** The default row of a selection dialog. */
export const SelectionItem = <Item extends ViewRecord>({ icon = <TaskIcon color="action" />, ...row }: Props<Item>) => (
  <TwoActionsListItem {...row} icon={icon} sx={row.item.isSelected ? selectedRow : undefined} />
);
