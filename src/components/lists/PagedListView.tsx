import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { EmptyList } from './EmptyList';
import { InfinityList, type InfinityListProps } from './InfinityList';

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
  if (list.isLoading) {
    return (
      <div className="skeleton-rows" role="status" aria-label={translate.getTranslate('loading.title')}>
        <i />
        <i />
        <i />
      </div>
    );
  }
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

const LoadFailure = ({ onRetry }: { onRetry: () => unknown }) => (
  <Box sx={{ py: 6 }}>
    <EmptyList
      title={translate.getTranslate('loading.error')}
      message={
        <Button color="primary" onClick={() => onRetry()}>
          {translate.getTranslate('project.loadAgain')}
        </Button>
      }
    />
  </Box>
);
