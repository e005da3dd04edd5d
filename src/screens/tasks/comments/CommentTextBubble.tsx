import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { TextUtils } from '~/kernel/text/TextUtils';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';

interface Props {
  text: string;
  title?: string;
  subtitle?: string;
  /** The comment is the current user's. */
  itsMe?: boolean;
}

/** Where a window is no wider than this, a bubble takes the row but for a margin. */
const NARROW_PX = 480;
const OWN = { border: 0, bgcolor: 'warning.500', color: 'primary.contrastText' };

export const CommentTextBubble = ({ text, title, subtitle, itsMe = false }: Props) => (
  <Box
    sx={{
      boxSizing: 'border-box',
      width: '70%',
      p: 2,
      border: 1,
      borderColor: 'divider',
      borderRadius: CORNER_RADIUS.SMALL,
      bgcolor: 'common.white',
      overflowWrap: 'anywhere',
      [`@media (max-width: ${NARROW_PX}px)`]: { width: (theme) => `calc(100% - ${theme.spacing(4)})` },
      ...(itsMe && OWN),
    }}
  >
    {title && <Typography variant="subtitle2">{title}</Typography>}
    {subtitle && (
      <Typography variant="caption" component="div" color="textSecondary" sx={{ mb: 0.5 }}>
        {subtitle}
      </Typography>
    )}
    {TextUtils.checkTextForBreaks(text).map((line, index) => (
      // An empty line keeps its height. Other programs, such as mail gateways, store their lines with plain breaks.
      <Typography key={index} sx={{ minHeight: '1lh', whiteSpace: 'pre-wrap' }}>
        {line}
      </Typography>
    ))}
  </Box>
);
