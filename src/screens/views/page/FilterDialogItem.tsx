import Box from '@mui/material/Box';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import { ArrowForwardIcon } from '~/components/icons/icons';
import { IconByValue } from '~/components/icons/IconByValue';
import { SectionItem } from '~/components/lists/items/SectionItem';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import type { CheckedFilter } from '../picker/CheckedFilter';

interface Props {
  item: CheckedFilter;
  isSelected: boolean;
  onClick: (item: CheckedFilter) => void;
}

/** A filter in the list of the filter dialog. */
export function FilterDialogItem({ item, isSelected, onClick }: Props) {
  const { title, icon, type } = item.value;
  const picture = <IconByValue value={icon} color="action" />;
  if (type === VIEW_FILTER_TYPE.SWITCH) {
    return (
      <SectionItem
        id={`filter-${item.index}`}
        checked={item.checked}
        isSelected={isSelected}
        onClick={() => onClick(item)}
        sectionItemElement={
          <Box sx={{ display: 'flex', gap: 2, minWidth: 0, overflowWrap: 'anywhere' }}>
            {picture}
            {title}
          </Box>
        }
      />
    );
  }
  return (
    <TwoActionsListItem
      item={item}
      title={title}
      icon={icon && picture}
      secondIcon={<ArrowForwardIcon color="action" />}
      selected={isSelected}
      onClick={onClick}
    />
  );
}
