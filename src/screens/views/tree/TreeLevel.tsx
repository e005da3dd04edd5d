import { observer } from 'mobx-react-lite';
import { InfinityList } from '~/components/lists/InfinityList';
import { TreeViewItem } from './TreeViewItem';
import type { TreeViewPresenter } from './TreeViewPresenter';

interface Props {
  parentId: string | null;
  presenter: TreeViewPresenter;
}

/** The nodes below one node. Further pages come as the user nears their end, by whatever means he scrolls. */
export const TreeLevel = observer(({ parentId, presenter }: Props) => (
  <InfinityList
    items={presenter.treeItems.get(parentId) ?? []}
    hasMore={() => presenter.hasMoreIn(parentId)}
    onShowMore={() => presenter.requestItemsByParentId(parentId)}
    renderItem={(item) => <TreeViewItem key={item.id} item={item} presenter={presenter} />}
  />
));
