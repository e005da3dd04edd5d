import Divider from '@mui/material/Divider';
import { Fragment } from 'react';
import { InfiniteSelectionList, type InfiniteSelectionListProps } from './InfiniteSelectionList';

/** A selection list with a line between its rows. Of thousands it draws only as many as the user has scrolled to. */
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
