import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Divider from '@mui/material/Divider';
import { useEffect, useRef } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { IconByValue } from '~/components/icons/IconByValue';
import { ChipSize } from '~/components/menus/ChipSize';
import { FilterChip } from '~/components/menus/FilterChip';
import { DISABLE_OPACITY } from '~/components/theme/DISABLE_OPACITY';
import type { CheckedFilter } from '../picker/CheckedFilter';
import type { Period } from '../picker/DateFilter';
import { FilterValue } from '../picker/FilterValue';

interface Props {
  filters: readonly CheckedFilter[];
  disabled: boolean;
  openCurrentFilter: (filter: CheckedFilter) => void;
  onClearFilter: (filter: CheckedFilter) => void;
  onClearAllFilters: () => void;
}

const ROW = {
  display: 'flex',
  flex: 'none',
  alignItems: 'center',
  height: { xs: 48, md: 56 },
  px: { xs: 2, md: 3 },
  overflowX: 'auto',
  scrollbarWidth: 'none',
  whiteSpace: 'nowrap',
  '& > *': { flex: 'none' },
} as const;

function getLabel(filter: ViewFilterDefinition): string | undefined {
  const value = FilterValue.of(filter);
  if (filter.type === VIEW_FILTER_TYPE.TEXT) return String(value);
  if (filter.type !== VIEW_FILTER_TYPE.DATE) return filter.title;
  const { start, end } = value as Period;
  return `${DateUtils.getDateMonth(start)} - ${DateUtils.getDateMonth(end)}`;
}

/** The filters that are in effect, in a row that scrolls sideways. */
export function ViewChipFilters({ filters, disabled, openCurrentFilter, onClearFilter, onClearAllFilters }: Props) {
  const text = useTexts();
  const row = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // A mouse has no wheel for sideways.
    const scroll = ({ deltaY }: WheelEvent) => deltaY && row.current?.scrollBy({ left: deltaY, behavior: 'smooth' });
    document.addEventListener('wheel', scroll, { passive: true });
    return () => document.removeEventListener('wheel', scroll);
  }, []);
  return (
    <>
      <Box ref={row} inert={disabled} sx={{ ...ROW, opacity: disabled ? DISABLE_OPACITY : 1 }}>
        <Button
          variant="outlined"
          size="small"
          data-ui-test="resetAllButton"
          sx={{ mr: 1 }}
          onClick={onClearAllFilters}
        >
          {text('common:common.resetAll')}
        </Button>
        {filters.map((filter) => (
          <FilterChip
            key={filter.index}
            item={filter}
            size={ChipSize.ExtraSmall}
            icon={<IconByValue value={filter.value.icon} />}
            label={getLabel(filter.value)}
            tooltipTitle={filter.value.title}
            data-ui-test="filterChip"
            onClick={openCurrentFilter}
            onDelete={onClearFilter}
          />
        ))}
      </Box>
      <Divider />
    </>
  );
}
