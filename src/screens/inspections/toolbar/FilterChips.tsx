import Box from '@mui/material/Box';
import type { SvgIconProps } from '@mui/material/SvgIcon';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import type { FILTER_TYPE } from '~/entities/inspection-request/FILTER_TYPE';
import { hiddenScrollBar } from '~/components/dialogs/parts/hiddenScrollBar';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { StatusUndoneIcon } from '~/components/icons/icons';
import { FilterChip } from '~/components/menus/FilterChip';
import { getScreenType } from '~/components/root/getScreenType';
import type { InspectionRequestListPresenter } from '../list/InspectionRequestListPresenter';
import { FILTER_LOOK } from './FILTER_LOOK';
import { getChipLabel } from './getChipLabel';

interface Props {
  presenter: InspectionRequestListPresenter;
}

/** The chip passes a class to its icon, which sets the margins. */
const StatusChipIcon = observer(({ presenter, ...icon }: Props & SvgIconProps) => {
  const { filters, statusDictionaryValues: statuses } = presenter;
  if (filters.status.length > 1) return <StatusUndoneIcon {...icon} />;
  const status = statuses.find(({ id }) => id === filters.status[0]) ?? statuses[0];
  return status ? <IconByStatus {...icon} status={status} /> : <StatusUndoneIcon {...icon} />;
});

function getIcon(type: FILTER_TYPE, presenter: InspectionRequestListPresenter) {
  if (type === 'status') return <StatusChipIcon presenter={presenter} />;
  const { Icon } = FILTER_LOOK[type];
  return <Icon />;
}

/** One chip for each filter that is set. A press changes it, the cross removes it. */
export const FilterChips = observer(({ presenter }: Props) => {
  const { filters, reportParams, users, statusDictionaryValues: statuses } = presenter;
  const types = Object.keys(reportParams) as FILTER_TYPE[];
  const row = useRef<HTMLDivElement>(null);
  const { isWideScreen } = getScreenType();

  useEffect(() => {
    // A new chip stands at the end.
    row.current?.scrollTo({ left: row.current.scrollWidth });
  }, [filters]);

  if (!types.length) return null;
  return (
    <Box
      ref={row}
      sx={{
        display: 'flex',
        flexWrap: isWideScreen ? 'wrap' : 'nowrap',
        rowGap: 1,
        mb: 2,
        ...(!isWideScreen && { overflowX: 'auto', ...hiddenScrollBar, '& > *': { flex: 'none' } }),
      }}
    >
      {types.map((type) => (
        <FilterChip
          key={type}
          data-ui-test="filterChip"
          item={type}
          label={getChipLabel(type, filters, { users, statuses })}
          icon={getIcon(type, presenter)}
          tooltipTitle={FILTER_LOOK[type].getTitle()}
          onClick={presenter.menus.openCurrentFilterCategory}
          onDelete={presenter.onClearFilter}
        />
      ))}
    </Box>
  );
});
