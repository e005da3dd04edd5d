import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import { FileItem } from '~/components/files/FileItem';
import { EmptyList } from '~/components/lists/EmptyList';
import { InfiniteSelectionList } from '~/components/lists/InfiniteSelectionList';
import { RowsState } from '../rows/RowsState';
import { toMenuActions } from '../rows/toMenuActions';
import type { TaskTabProps } from '../TaskTabProps';
import type { TaskDocumentLazySelectionPresenter } from './TaskDocumentLazySelectionPresenter';
import { words } from './words';

interface Props extends TaskTabProps {
  hasTask: boolean;
  presenter: TaskDocumentLazySelectionPresenter;
}

const Nothing = () => (
  <EmptyList
    title={words.text('issueDialog.tab.documents.emptyList.title')}
    message={words.text('issueDialog.tab.documents.emptyList.message')}
  />
);

/** The orders and acts that were made for the task. */
export const DocumentsTab = observer(({ hasTask, presenter, ...frame }: Props) => {
  const { items, isLoading, resetScrollSwitch } = presenter;
  // The tab may be chosen before the task is read.
  useEffect(() => {
    if (hasTask) presenter.onOpen();
    return () => presenter.close();
  }, [presenter, hasTask]);

  return (
    <DialogContentLayout
      {...frame}
      isFixedContentHeight={!items.length}
      content={
        <InfiniteSelectionList
          items={items}
          isLoading={(isLoading || !hasTask) && !items.length}
          hasMore={() => presenter.hasMore()}
          onShowMore={() => presenter.onShowMore()}
          resetScroll={resetScrollSwitch}
          renderItem={(item) => (
            <FileItem
              key={item.id}
              item={item}
              fileName={item.name}
              createdDate={item.createdDate}
              ownerName={item.owner.name}
              isArchived={item.isArchived}
              actions={toMenuActions(item.actions)}
              onClick={() => item.actions[0]?.run(item)}
            />
          )}
          emptyList={<RowsState presenter={presenter} emptyList={<Nothing />} />}
        />
      }
    />
  );
});
