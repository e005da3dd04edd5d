import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { type PointerEvent, useRef, useState } from 'react';
import { BackButton } from '~/components/dialogs/parts/BackButton';
import { hiddenScrollBar } from '~/components/dialogs/parts/hiddenScrollBar';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import type { CheckedFilter } from '../picker/CheckedFilter';
import { ViewFilter } from '../picker/ViewFilter';

interface Props {
  filter: CheckedFilter;
  disabled?: boolean;
  onChange: (filter: CheckedFilter) => void;
  onBack?: () => void;
  withBackIcon?: boolean;
  onFocus?: () => void;
  onBlur?: () => void;
}

const MIN_WIDTH = 320;
const MAX_WIDTH = 1000;
const HANDLE_WIDTH = 9;

const EDGE = {
  position: 'absolute',
  inset: '0 -5px 0 auto',
  zIndex: Z_INDEX_CONST.RAISED,
  width: HANDLE_WIDTH,
  cursor: 'col-resize',
  touchAction: 'none',
} as const;

/** A filter that stands beside the items. Its changes apply at once. */
export function ViewFilterSidebar({ filter, disabled, onChange, onBack, withBackIcon, onFocus, onBlur }: Props) {
  const content = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(MIN_WIDTH);
  const [isDragged, setIsDragged] = useState(false);

  function hold(event: PointerEvent<HTMLElement>): void {
    event.currentTarget.setPointerCapture(event.pointerId);
    setIsDragged(true);
  }

  function drag({ pageX }: PointerEvent): void {
    if (isDragged && pageX >= MIN_WIDTH && pageX < MAX_WIDTH) setWidth(pageX);
  }

  return (
    <Box
      component="aside"
      aria-label={filter.value.title}
      data-ui-test="filterSidebar"
      onFocus={onFocus}
      onBlur={onBlur}
      sx={{
        position: 'relative',
        display: 'flex',
        flex: 'none',
        flexDirection: 'column',
        width,
        borderRight: isDragged ? 3 : 1,
        borderColor: 'divider',
        cursor: isDragged ? 'col-resize' : undefined,
      }}
    >
      <Box sx={{ display: 'flex', flex: 'none', gap: 1, alignItems: 'center', minHeight: 56, px: 2 }}>
        {withBackIcon && <BackButton onClick={onBack} />}
        <Typography variant="subtitle1" component="h2" noWrap>
          {filter.value.title}
        </Typography>
      </Box>
      <Divider />
      <Box ref={content} sx={{ flex: 1, minHeight: 0, p: 2, ...hiddenScrollBar }}>
        <ViewFilter
          key={filter.index}
          currentFilter={filter}
          disabled={disabled}
          contentRef={content}
          onChange={onChange}
        />
      </Box>
      <Box
        aria-hidden
        data-ui-test="filterSidebarEdge"
        onPointerDown={hold}
        onPointerMove={drag}
        onLostPointerCapture={() => setIsDragged(false)}
        sx={EDGE}
      />
    </Box>
  );
}
