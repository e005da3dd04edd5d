import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { translate } from '~/i18n/translate';
import { PagedListView } from '~/components/lists/PagedListView';
import { SelectedList } from '~/components/lists/SelectedList';
import { PopoverMenu } from '~/components/menus/PopoverMenu';
import { getScreenType } from '~/components/root/getScreenType';
import { EmptyProjectsList } from './EmptyProjectsList';
import { InlineButtons } from './InlineButtons';
import { ProjectListItem } from './ProjectListItem';
import type { ProjectListViewModel } from './ProjectListViewModel';
import { toMenuAction } from './toMenuAction';

interface Props {
  viewModel: ProjectListViewModel;
}

const SelectionBar = observer(({ viewModel }: Props) => {
  const { isMobileScreen, isWideScreen } = getScreenType();
  const isInline = AppConfig.features.cloneWorks ? isWideScreen : !isMobileScreen;
  const actions = viewModel.selectedListActions.map((each) =>
    toMenuAction(each, (kind, anchor) => viewModel.onAction(kind, anchor)),
  );
  if (!viewModel.selectedItemsCount) return null;
  return (
    <SelectedList
      showList
      title={translate.getTranslate('report-list.selectedListTitle')}
      selectedCount={viewModel.selectedItemsCount}
      onUnselectAll={() => viewModel.clearSelected()}
      actionButtons={
        isInline ? (
          <InlineButtons buttons={actions} />
        ) : (
          <PopoverMenu options={actions} variant={isMobileScreen ? 'drawer' : 'popper'} />
        )
      }
    />
  );
});

export const ProjectList = observer(({ viewModel }: Props) => {
  const { resetScrollSwitch, isRestoreMode, projects, isLoading, hasFailed, hasMore, onShowMore } = viewModel;
  const list = {
    items: projects,
    isLoading,
    hasFailed,
    hasMore,
    showMore: onShowMore,
    restart: () => viewModel.restart(),
  };
  const bar = useRef<HTMLDivElement>(null);
  const selectMode = viewModel.selectedItemsCount > 0;

  useEffect(() => {
    // Once this page is detached, scrolling the window would move another page.
    if (bar.current?.isConnected) scrollTo(0, 0);
  }, [resetScrollSwitch]);

  return (
    <>
      <div ref={bar} className="works-selection">
        <SelectionBar viewModel={viewModel} />
      </div>
      <PagedListView
        list={list}
        InfiniteScrollProps={{ role: 'list', className: `def-list works${selectMode ? ' is-selecting' : ''}` }}
        renderItem={(item) => (
          <ProjectListItem
            key={item.id}
            item={item}
            viewModel={viewModel}
            restoreMode={isRestoreMode}
            selectMode={selectMode}
          />
        )}
        emptyList={<EmptyProjectsList viewModel={viewModel} />}
        resetScroll={resetScrollSwitch}
      />
    </>
  );
});
