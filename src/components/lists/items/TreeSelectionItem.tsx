import type { ReactNode } from 'react';
import { DrawingTreeItem, type DrawingTreeItemProps } from './DrawingTreeItem';
import { FolderListItem } from './FolderListItem';
import { SectionItem } from './SectionItem';

export interface TreeItem {
  id: string;
  name?: string;
  description?: string;
  isFolder?: boolean;
  isSelected?: boolean;
}

interface Props<Item> {
  item: Item;
  isMultiSelect?: boolean;
  itemIcon?: ReactNode;
  folderIcon?: ReactNode;
  sectionItemElementClasses?: DrawingTreeItemProps['classes'];
  onClickFolder?: (item: Item) => void;
  onClickItem?: (item: Item) => void;
}

/** A folder to go into, or an item to choose. */
export const TreeSelectionItem = <Item extends TreeItem>({
  item,
  isMultiSelect = false,
  itemIcon,
  folderIcon,
  sectionItemElementClasses,
  onClickFolder,
  onClickItem,
}: Props<Item>) =>
  item.isFolder ? (
    <FolderListItem item={item} title={item.name} icon={folderIcon} onClick={onClickFolder} />
  ) : (
    <SectionItem
      id={`item-${item.id}`}
      checked={item.isSelected}
      isSelected={item.isSelected}
      withCheckbox={isMultiSelect}
      onClick={() => onClickItem?.(item)}
      sectionItemElement={
        <DrawingTreeItem
          title={item.name}
          subTitle={item.description}
          icon={itemIcon}
          classes={sectionItemElementClasses}
        />
      }
    />
  );
