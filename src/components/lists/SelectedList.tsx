import Checkbox from '@mui/material/Checkbox';
import CircularProgress from '@mui/material/CircularProgress';
import Collapse from '@mui/material/Collapse';
import Paper from '@mui/material/Paper';
import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { translate } from '~/i18n/translate';
import { useTexts } from '~/i18n/useTexts';
import type { Styled } from './Styled';

interface Props extends Styled {
  title: string;
  selectedCount?: number;
  showList: boolean;
  actionButtons?: ReactNode;
  onUnselectAll: () => void;
}

/** The bar that is shown while several rows are being selected. */
export function SelectedList({ title, selectedCount, showList, actionButtons, onUnselectAll, ...outer }: Props) {
  const text = useTexts();
  return (
    <Collapse in={showList} unmountOnExit {...outer}>
      <Paper
        elevation={0}
        className="flex-container"
        sx={{ display: 'flex', gap: 1, alignItems: 'center', minHeight: 56, mb: 3, px: 1 }}
      >
        <Checkbox
          checked
          indeterminate
          slotProps={{ input: { 'aria-label': text('common.resetAll') } }}
          onChange={(event) => {
            event.stopPropagation();
            onUnselectAll();
          }}
        />
        <Typography variant="subtitle1" component="div" role="status" noWrap sx={{ flex: 1 }}>
          {title}{' '}
          {selectedCount || (
            <CircularProgress
              size={20}
              aria-label={translate.getTranslate('loading.title')}
              sx={{ verticalAlign: 'middle' }}
            />
          )}
        </Typography>
        <Box sx={{ display: 'flex', flex: 'none', alignItems: 'center', whiteSpace: 'nowrap' }}>{actionButtons}</Box>
      </Paper>
    </Collapse>
  );
}
