/*
 * Draws a captioned cell for each value of VyxIcon, so a new value shows up here without a change.
 * The values also serve as keys and must differ. Two samples that don't come from the list follow:
 * a circle icon and a wrapper around a hand-drawn triangle.
 */
import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { CircleIcon } from '~/components/icons/CircleIcon';
import { IconByValue } from '~/components/icons/IconByValue';
import { IconWrapper } from '~/components/icons/IconWrapper';
import { VyxIcon } from '~/components/icons/VyxIcon';

export const Icons = () => (
  <Box sx={{ display: 'grid', gridTemplateColumns: 'repeat(auto-fill, minmax(96px, 1fr))', gap: 2 }}>
    {Object.values(VyxIcon).map((value) => (
      <Box key={value} sx={{ textAlign: 'center', color: 'text.secondary' }}>
        <IconByValue value={value} />
        <Typography variant="caption" component="div" noWrap>
          {value}
        </Typography>
      </Box>
    ))}
    <Box sx={{ textAlign: 'center' }}>
      <CircleIcon />
    </Box>
    <IconWrapper color="action">
      <path d="M10 2l8 16H2z" />
    </IconWrapper>
  </Box>
);
