import { observer } from 'mobx-react-lite';
import type { InfinityListProps } from '~/components/lists/InfinityList';
import { PagedListView } from '~/components/lists/PagedListView';
import { DataBoundary } from '~/components/root/DataBoundary';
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
      renderItem={(item, index) => (
        <DataBoundary key={item.id} data={item}>
          {renderItem(item, index)}
        </DataBoundary>
      )}
      list={{ items, isLoading, hasFailed, hasMore, showMore: requestItems, restart: reloadItems }}
      emptyList={<ViewEmptyList settings={presenter.view?.settings} isNothingSelected={!presenter.isFilterSelected} />}
    />
  );
});
