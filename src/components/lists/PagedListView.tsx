import { observer } from 'mobx-react-lite';
import { InfinityList, type InfinityListProps } from './InfinityList';
import { LoadFailure } from './LoadFailure';
import { SkeletonRows } from './SkeletonRows';

/** A `PagedList`, or the same members with rows that are derived from its items. */
export interface ShownList<Item> {
  items: readonly Item[];
  isLoading: boolean;
  hasFailed: boolean;
  pageSize?: number;
  hasMore: () => boolean;
  showMore: () => unknown;
  restart: () => unknown;
}

interface Props<Item> extends Omit<InfinityListProps<Item>, 'items' | 'itemsOnPage' | 'hasMore' | 'onShowMore'> {
  list: ShownList<Item>;
}

/** Draws a paged list in each of its states: loading, failed with a button to try again, empty, and with rows. */
export const PagedListView = observer(<Item,>({ list, emptyList, ...props }: Props<Item>) => {
  if (list.isLoading) return <SkeletonRows />;
  return (
    <InfinityList
      {...props}
      items={list.items}
      itemsOnPage={list.pageSize}
      hasMore={list.hasMore}
      onShowMore={list.showMore}
      emptyList={list.hasFailed ? <LoadFailure onRetry={list.restart} /> : emptyList}
    />
  );
});
