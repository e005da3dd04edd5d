import { observer } from 'mobx-react-lite';
import type { InfinityListProps } from '~/components/lists/InfinityList';
import { PagedListView } from '~/components/lists/PagedListView';
import { ErrorBoundary } from '~/components/root/ErrorBoundary';
import { ViewEmptyList } from './ViewEmptyList';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';
import type { RenderItem } from './ViewItem';

interface Props<Shown extends RenderItem> extends Pick<
  InfinityListProps<Shown>,
  'renderItem' | 'element' | 'InfiniteScrollProps'
> {
  presenter: ViewDisplayItemsPresenter<Shown>;
}

/** The items of a display that shows them page by page, with its loading, failed and empty states. */
export const ViewItemsList = observer(<Shown extends RenderItem>({ presenter, renderItem, ...props }: Props<Shown>) => {
  const { renderItems: items, isLoading, hasFailed, hasMore, requestItems, reloadItems } = presenter;
  return (
    <PagedListView
      {...props}
      renderItem={(item, index) => <ErrorBoundary key={item.id}>{renderItem(item, index)}</ErrorBoundary>}
      list={{ items, isLoading, hasFailed, hasMore, showMore: requestItems, restart: reloadItems }}
      emptyList={<ViewEmptyList settings={presenter.view?.settings} isNothingSelected={!presenter.isFilterSelected} />}
    />
  );
});
