import ListItemButton from '@mui/material/ListItemButton';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { useTexts } from '~/i18n/useTexts';
import { ArrowBackIcon } from '~/components/icons/icons';
import { InfinityList } from '~/components/lists/InfinityList';
import { SectionItem } from '~/components/lists/items/SectionItem';

interface Props<Item> {
  items: readonly Item[];
  search: string;
  searchFields: readonly (keyof Item & string)[];
  renderItem: (item: Item) => ReactNode;
  /** The ids of the ticked ones. */
  checked: readonly string[];
  isCompact?: boolean;
  /** `isOnRow` is false for a press on the checkbox, after which the user goes on ticking. */
  onChange: (checked: readonly string[], isOnRow: boolean) => void;
  onBack: () => void;
}

/** The values of one filter, to be ticked. */
export const FilterValues = observer(
  <Item extends { id: string }>({
    items,
    search,
    searchFields,
    renderItem,
    checked,
    isCompact,
    onChange,
    onBack,
  }: Props<Item>) => {
    const text = useTexts();
    const matches = ObjectSearch.createNameChecker(search);
    const found = items.filter((item) => ObjectSearch.searchInObjectFieldsData(item, searchFields, matches));
    if (!found.length) return null;
    const toggle = (id: string, isChecked: boolean, isOnRow: boolean) =>
      onChange(isChecked ? [...checked, id] : checked.filter((other) => other !== id), isOnRow);
    return (
      <>
        <ListItemButton
          data-ui-test="comeBackButton"
          onClick={onBack}
          sx={{ gap: 2, minHeight: 56, color: 'text.secondary', typography: 'body1' }}
        >
          <ArrowBackIcon />
          {text('common.backButton')}
        </ListItemButton>
        <InfinityList
          items={found}
          resetScroll={search}
          renderItem={(item) => (
            <SectionItem
              key={item.id}
              id={item.id}
              checked={checked.includes(item.id)}
              isSmallSectionItem={isCompact}
              sectionItemElement={renderItem(item)}
              onClick={toggle}
            />
          )}
        />
      </>
    );
  },
);
