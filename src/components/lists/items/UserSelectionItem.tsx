import { observer } from 'mobx-react-lite';
import { SectionItem } from './SectionItem';
import type { ShownUser } from './ShownUser';
import { UserListItem } from './UserListItem';

interface Props<Item> {
  item: Item;
  isMultiSelect?: boolean;
  onClickItem: (item: Item) => void;
}

/** Draws again only when its user changes, as long as `onClickItem` stays the same function. */
export const UserSelectionItem = observer(
  <Item extends ShownUser>({ item, isMultiSelect = false, onClickItem }: Props<Item>) => (
    <SectionItem
      id={`item-${item.id}`}
      checked={item.isSelected}
      isSelected={item.isSelected}
      withCheckbox={isMultiSelect}
      onClick={() => onClickItem(item)}
      sectionItemElement={
        <UserListItem user={{ name: item.name, organization: item.organization, avatar: item.avatar }} />
      }
    />
  ),
);
