import Box from '@mui/material/Box';
import TextField from '@mui/material/TextField';
import type { Ref, RefObject } from 'react';
import { VIEW_FILTER_TYPE } from '~/entities/view/VIEW_FILTER_TYPE';
import type { CheckedFilter } from './CheckedFilter';
import { DateFilter, type Period } from './DateFilter';
import { FilterValue } from './FilterValue';
import { ViewWithSearchManager } from './ViewWithSearchManager';

interface Props {
  /** Use its `index` as the key: what has been typed must not go to another filter. */
  currentFilter: CheckedFilter;
  disabled?: boolean;
  /** Scrolls the items of a "view" filter. */
  contentRef: RefObject<HTMLElement | null>;
  /** Receives the element that the filter is drawn into. */
  containerRef?: Ref<HTMLDivElement>;
  className?: string;
  onChange: (filter: CheckedFilter) => void;
  /** Called when a period becomes wrong or right. `onChange` does not report an impossible date. */
  onDataValidation?: (isValid: boolean) => void;
}

/** Sets the value of one filter. A switch has none to set. */
export function ViewFilter({
  currentFilter,
  disabled,
  contentRef,
  containerRef,
  className,
  onChange,
  onDataValidation,
}: Props) {
  const { value: filter } = currentFilter;
  const value = FilterValue.of(filter);
  const change = (next: unknown, checked: boolean) =>
    onChange({ ...currentFilter, checked, value: FilterValue.set(filter, next) });

  function drawEditor() {
    switch (filter.type) {
      case VIEW_FILTER_TYPE.TEXT:
        return (
          <TextField
            fullWidth
            autoFocus
            autoComplete="off"
            placeholder={filter.placeholder}
            disabled={disabled}
            value={value ?? ''}
            onChange={({ target }) => change(target.value, Boolean(target.value))}
            slotProps={{ htmlInput: { 'aria-label': filter.title ?? filter.placeholder } }}
          />
        );
      case VIEW_FILTER_TYPE.DATE:
        return (
          <DateFilter
            value={(value ?? undefined) as Period | undefined}
            disabled={disabled}
            onChange={change}
            onDataValidation={onDataValidation}
          />
        );
      case VIEW_FILTER_TYPE.VIEW:
        return (
          <ViewWithSearchManager
            viewId={filter.viewId ?? ''}
            values={Array.isArray(value) ? value : []}
            disabled={disabled}
            multiple={filter.multiple}
            scrollableTarget={contentRef}
            onChange={(items) => change(items, items.length > 0)}
          />
        );
      default:
        return null;
    }
  }

  return (
    <Box ref={containerRef} className={className}>
      {drawEditor()}
    </Box>
  );
}
