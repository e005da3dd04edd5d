import { observer } from 'mobx-react-lite';
import { InfinityList } from '~/components/lists/InfinityList';
import type { TreeRenderItem } from './TreeRenderItem';
import { TreeViewItem } from './TreeViewItem';
import type { TreeViewPresenter } from './TreeViewPresenter';

interface LevelProps {
  parentId: string | null;
  presenter: TreeViewPresenter;
}

interface NodeProps {
  item: TreeRenderItem;
  presenter: TreeViewPresenter;
}

/** Drawn again only when its own item or state changes: a tree has thousands of nodes. */
const TreeNode = observer(({ item, presenter }: NodeProps) => (
  <TreeViewItem
    item={item}
    disabled={presenter.disabled}
    isOpening={presenter.isOpening(item.id)}
    onToggle={() => presenter.toggle(item.id)}
  >
    {item.isFolder && <TreeLevel parentId={item.id} presenter={presenter} />}
  </TreeViewItem>
));

/** The nodes below one node. Further pages come as the user nears their end, by whatever means he scrolls. */
export const TreeLevel = observer(({ parentId, presenter }: LevelProps) => (
  <InfinityList
    items={presenter.treeItems.get(parentId) ?? []}
    hasMore={() => presenter.hasMoreIn(parentId)}
    onShowMore={() => presenter.requestItemsByParentId(parentId)}
    renderItem={(item) => <TreeNode key={item.id} item={item} presenter={presenter} />}
  />
));
