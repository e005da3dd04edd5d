import ButtonBase from '@mui/material/ButtonBase';
import Typography from '@mui/material/Typography';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { clampLines } from '~/components/theme/clampLines';

const CARD = {
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-start',
  justifyContent: 'flex-start',
  width: '100%',
  p: 3,
  borderRadius: CORNER_RADIUS.LARGE,
  bgcolor: 'background.paper',
  boxShadow: 1,
  textAlign: 'left',
  transition: 'box-shadow 0.2s, background-color 0.2s',
  '&:hover': { bgcolor: 'grey.50', boxShadow: 4 },
} as const;

export const CheckboardCard = ({ title, onClick }: { title?: string; onClick: () => void }) => (
  <ButtonBase data-ui-test="checkboardCard" onClick={onClick} sx={CARD}>
    <Typography variant="h6" component="span" sx={clampLines(2)}>
      {title}
    </Typography>
  </ButtonBase>
);
