import Divider from '@mui/material/Divider';
import { Fragment } from 'react';
import { InfiniteSelectionList, type InfiniteSelectionListProps } from './InfiniteSelectionList';

/** A selection list with dividers between its rows. It renders only as many rows as the user has scrolled to. */
export const ListWithDividers = <Item extends { id: string }>({
  renderItem,
  ...list
}: InfiniteSelectionListProps<Item>) => (
  <InfiniteSelectionList
    {...list}
    renderItem={(item, index) => (
      <Fragment key={`${item.id}-${index}`}>
        {index > 0 && <Divider />}
        {renderItem(item, index)}
      </Fragment>
    )}
  />
);
