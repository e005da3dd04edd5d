import Box from '@mui/material/Box';
import Typography, { type TypographyProps } from '@mui/material/Typography';
import type { ReactNode } from 'react';
import emptyList from './emptyList.svg?inline';
import type { Styled } from './Styled';

interface Props extends Styled {
  imagePath?: string;
  title?: ReactNode;
  titleProps?: TypographyProps;
  message?: ReactNode;
}

export const EmptyList = ({ imagePath = emptyList, title, titleProps, message, ...outer }: Props) => (
  <Box
    role="status"
    {...outer}
    sx={{
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'center',
      height: '100%',
      textAlign: 'center',
    }}
  >
    <Box component="img" src={imagePath} alt="empty-list" aria-hidden sx={{ maxWidth: '100%', mb: 3 }} />
    {title && (
      <Typography variant="subtitle1" component="p" {...titleProps}>
        {title}
      </Typography>
    )}
    {message && (
      <Typography variant="body2" color="textSecondary" sx={{ maxWidth: 288, mt: 1 }}>
        {message}
      </Typography>
    )}
  </Box>
);
