import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';
import { TabFrame } from './TabFrame';
import type { TabProps } from './TabProps';

export interface InformationRow {
  title: string;
  value?: string | null;
}

interface Props extends TabProps {
  data: readonly InformationRow[];
  title?: string;
}

/** A tab that lists labelled values, leaving out the empty ones. */
export function InformationTab({ data, title, ...tab }: Props) {
  const text = useTexts();
  return (
    <TabFrame {...tab} isFocusable title={title ?? text('common:common.tabs.information')}>
      <Box
        component="dl"
        sx={{
          display: 'grid',
          gridTemplateColumns: 'minmax(106px, max-content) 1fr',
          gap: 2,
          m: 0,
          p: 2,
          border: 1,
          borderColor: 'divider',
          borderRadius: CORNER_RADIUS.SMALL,
          bgcolor: 'background.paper',
          '& dd': { m: 0, overflowWrap: 'anywhere' },
        }}
      >
        {data
          .filter(({ value }) => value)
          .map((row) => (
            <Box key={row.title} sx={{ display: 'contents' }}>
              <Typography component="dt" variant="body2" sx={{ color: 'text.secondary' }}>
                {row.title}:
              </Typography>
              <Typography component="dd" variant="body2">
                {row.value}
              </Typography>
            </Box>
          ))}
      </Box>
    </TabFrame>
  );
}
