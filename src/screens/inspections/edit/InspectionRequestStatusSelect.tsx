import Button from '@mui/material/Button';
import { useState } from 'react';
import type { InspectionStatus } from '../readStatuses';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { IconButton } from '~/components/lists/items/IconButton';
import { AdaptiveMenu } from '~/components/menus/AdaptiveMenu';
import { words } from '../words';
import { StatusMenu } from './StatusMenu';

interface Props {
  currentStatus?: InspectionStatus;
  values: readonly InspectionStatus[];
  disabled: boolean;
  onChange: (id: string) => void;
  /** Shows only the icon. */
  isHideTitle?: boolean;
  isWideScreen?: boolean;
}

const BELOW = {
  anchorOrigin: { vertical: 'bottom', horizontal: 'left' },
  transformOrigin: { vertical: 'top', horizontal: 'left' },
} as const;

/** The status of a request, and the menu of the others. */
export function InspectionRequestStatusSelect({
  currentStatus,
  values,
  disabled,
  onChange,
  isHideTitle,
  isWideScreen,
}: Props) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  if (!currentStatus) return null;
  const label = words.text('inspectionRequest.changeState');
  const props = {
    'data-ui-test': 'statusButton',
    'aria-haspopup': 'menu',
    'aria-expanded': Boolean(anchor),
    disabled,
    onClick: (event: React.MouseEvent<HTMLElement>) => {
      event.stopPropagation();
      setAnchor(event.currentTarget);
    },
  } as const;
  return (
    <>
      {isHideTitle ? (
        <IconButton {...props} aria-label={`${label}: ${currentStatus.name}`}>
          <IconByStatus status={currentStatus} />
        </IconButton>
      ) : (
        <Button
          {...props}
          startIcon={<IconByStatus status={currentStatus} />}
          sx={{
            minWidth: 0,
            color: 'text.primary',
            typography: 'subtitle1',
            '&.Mui-disabled': { color: 'text.secondary' },
          }}
        >
          {currentStatus.name}
        </Button>
      )}
      <AdaptiveMenu
        variant={isWideScreen ? 'popover' : 'drawer'}
        isOpen={Boolean(anchor)}
        onClose={() => setAnchor(null)}
        label={label}
        anchorEl={anchor}
        popoverProps={BELOW}
      >
        <StatusMenu
          statuses={values.filter(({ id }) => id !== currentStatus.id)}
          onChange={(id) => {
            setAnchor(null);
            onChange(id);
          }}
        />
      </AdaptiveMenu>
    </>
  );
}
