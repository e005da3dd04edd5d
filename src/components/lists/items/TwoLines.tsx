import Box from '@mui/material/Box';
import Typography, { type TypographyProps } from '@mui/material/Typography';
import type { ReactNode } from 'react';

interface Props {
  title?: ReactNode;
  description?: ReactNode;
  titleVariant?: TypographyProps['variant'];
  /** Props for both lines. */
  texts?: TypographyProps;
  classes?: { textContainer?: string; title?: string; description?: string };
}

/** The title and description of a row, filling its free width. */
export const TwoLines = ({ title, description, titleVariant, texts, classes = {} }: Props) => (
  <Box className={classes.textContainer} sx={{ flex: 1, minWidth: 0, overflowWrap: 'anywhere' }}>
    <Typography variant={titleVariant} component="div" className={classes.title} {...texts}>
      {title}
    </Typography>
    {description && (
      <Typography variant="caption" component="div" color="textSecondary" className={classes.description} {...texts}>
        {description}
      </Typography>
    )}
  </Box>
);
