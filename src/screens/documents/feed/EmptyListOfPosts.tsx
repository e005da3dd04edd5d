import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { EmptyFeedIcon } from './EmptyFeedIcon';

export const EmptyListOfPosts = ({ text }: { text: string }) => (
  <Box sx={{ display: 'grid', flex: 1, placeContent: 'center', justifyItems: 'center', gap: 3, p: 2 }}>
    <EmptyFeedIcon />
    <Typography color="textSecondary" align="center" sx={{ maxWidth: 288 }}>
      {text}
    </Typography>
  </Box>
);
