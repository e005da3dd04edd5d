import Divider from '@mui/material/Divider';
import ListItemButton from '@mui/material/ListItemButton';
import Tooltip from '@mui/material/Tooltip';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { AdaptiveMenu } from './AdaptiveMenu';

interface Props {
  open: boolean;
  onOpen?: () => void;
  onClose: () => void;
  anchorEl?: Element | null;
  isWideScreen?: boolean;
  sortComponent?: ReactNode;
  /** Enables "generate document": the list is filtered, or items are selected. */
  hasFilters?: boolean;
  onClickGenerateReport?: () => void;
}

const WIDTH = 290;
const POPOVER = {
  anchorOrigin: { vertical: 'bottom', horizontal: 'right' },
  transformOrigin: { vertical: 'top', horizontal: 'right' },
  slotProps: { paper: { style: { width: WIDTH } } },
} as const;

/** The overflow menu of a list screen's toolbar: sorting, and generating a document from the list. */
export function MoreActionDialog({
  open,
  onOpen,
  onClose,
  anchorEl,
  isWideScreen,
  sortComponent,
  hasFilters,
  onClickGenerateReport,
}: Props) {
  const t = useTexts();
  const reason = hasFilters ? '' : t('common:moreActionDialog.generateReportDisabled');
  return (
    <AdaptiveMenu
      variant={isWideScreen ? 'popover' : 'drawer'}
      isOpen={open}
      onOpen={onOpen}
      onClose={onClose}
      label={t('common:common.moreActions')}
      anchorEl={anchorEl}
      popoverProps={POPOVER}
    >
      {sortComponent}
      {sortComponent && <Divider />}
      <Typography variant="caption" component="div" color="textSecondary" sx={{ p: 2, pb: 1 }}>
        {t('common:commandMenu.group.actions')}
      </Typography>
      <Tooltip
        placement="bottom"
        describeChild
        title={isWideScreen ? reason : ''}
        slotProps={{ tooltip: { sx: { maxWidth: WIDTH } } }}
      >
        {/* The tooltip needs this wrapper: a disabled row gets no pointer events. */}
        <div>
          <ListItemButton
            disableRipple
            disabled={!hasFilters}
            onClick={onClickGenerateReport}
            sx={{ minHeight: 48, mb: 1, typography: 'body1' }}
          >
            {t('common:common.generateDocument')}
          </ListItemButton>
        </div>
      </Tooltip>
      {reason && !isWideScreen && (
        <Typography variant="caption" component="div" color="textSecondary" sx={{ mt: -1, px: 2, pb: 2 }}>
          {reason}
        </Typography>
      )}
    </AdaptiveMenu>
  );
}
