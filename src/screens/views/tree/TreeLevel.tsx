import { observer } from 'mobx-react-lite';
import { Children, type ReactNode, useContext } from 'react';
import { InfinityList } from '~/components/lists/InfinityList';
import { ShownTree } from './ShownTree';

interface Props {
  parentId: string | null;
  /** The nodes. */
  children: ReactNode;
}

/** The nodes below one node. Further pages come as the user nears their end, by whatever means he scrolls. */
export const TreeLevel = observer(({ parentId, children }: Props) => {
  const tree = useContext(ShownTree)!;
  return (
    <InfinityList
      items={Children.toArray(children)}
      // The arrow keys move through all nodes that are loaded, so all must be drawn.
      itemsOnPage={Infinity}
      hasMore={() => tree.hasMoreIn(parentId)}
      onShowMore={() => tree.requestItemsByParentId(parentId)}
      renderItem={(node) => node}
    />
  );
});
