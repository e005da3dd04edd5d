import Button from '@mui/material/Button';
import Paper from '@mui/material/Paper';
import Typography from '@mui/material/Typography';
import { translate } from '~/i18n/translate';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';

interface Props {
  /** Distance from the upper edge of the drawing, px. */
  top: number;
  onRetry: () => unknown;
}

/** Small enough to leave free what there is of a drawing whose other parts could not be read. */
export const RetryBar = ({ top, onRetry }: Props) => (
  <Paper
    variant="outlined"
    sx={{
      position: 'absolute',
      zIndex: Z_INDEX_CONST.TOOLS,
      inset: `${top}px 8px auto`,
      display: 'flex',
      alignItems: 'center',
      gap: 1,
      width: 'fit-content',
      mx: 'auto',
      py: 0.5,
      pl: 2,
      pr: 1,
    }}
  >
    <Typography variant="body2">{translate.getTranslate('loading.error')}</Typography>
    <Button color="primary" onClick={() => onRetry()}>
      {translate.getTranslate('project.loadAgain')}
    </Button>
  </Paper>
);
