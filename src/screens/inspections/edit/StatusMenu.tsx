import MenuItem from '@mui/material/MenuItem';
import MenuList from '@mui/material/MenuList';
import type { InspectionStatus } from '../readStatuses';
import { StatusMenuItem } from '../StatusMenuItem';
import { getScreenType } from '~/components/root/getScreenType';

interface Props {
  statuses: readonly InspectionStatus[];
  onChange: (id: string) => void;
}

export function StatusMenu({ statuses, onChange }: Props) {
  const { isTabletScreen } = getScreenType();
  return (
    <MenuList autoFocusItem>
      {statuses.map((status) => (
        <MenuItem
          key={status.id}
          onClick={(event) => {
            event.stopPropagation();
            onChange(status.id);
          }}
          sx={{ minHeight: isTabletScreen ? 72 : 44 }}
        >
          <StatusMenuItem status={status} />
        </MenuItem>
      ))}
    </MenuList>
  );
}
