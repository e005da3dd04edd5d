import { observer } from 'mobx-react-lite';
import { InfinityList, type InfinityListProps } from './InfinityList';
import { SelectionList, type SelectionListProps } from './SelectionList';

export type InfiniteSelectionListProps<Item> = InfinityListProps<Item> &
  Omit<SelectionListProps, 'isEmptyList' | 'children'>;

export const InfiniteSelectionList = observer(
  <Item,>({
    searchViewModel,
    autofocus,
    isMultiSelect,
    isWideScreen,
    isLoading,
    emptyList,
    className,
    style,
    ...rows
  }: InfiniteSelectionListProps<Item>) => (
    <SelectionList
      {...{ searchViewModel, autofocus, isMultiSelect, isWideScreen, isLoading, emptyList, className, style }}
      isEmptyList={!rows.items.length}
    >
      <InfinityList {...rows} />
    </SelectionList>
  ),
);
