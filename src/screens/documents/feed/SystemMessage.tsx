import Typography from '@mui/material/Typography';
import type { PostBody } from '~/entities/feed/Post';
import { MESSAGE_WIDTH } from './postSizes';

export const SystemMessage = ({ body }: { body?: PostBody }) => (
  <Typography
    variant="body2"
    color="textSecondary"
    align="center"
    sx={{ maxWidth: MESSAGE_WIDTH, mx: 'auto', overflowWrap: 'anywhere' }}
  >
    {body?.message}
  </Typography>
);
