import Typography, { type TypographyProps } from '@mui/material/Typography';
import { type ComponentProps, createContext, use } from 'react';

const HeadingId = createContext<string | undefined>(undefined);

/** The bar of a dialog's heading. It passes on the id of the dialog's name, or that would include all buttons of the bar. */
export const HeadingBar = ({ id, ...bar }: ComponentProps<'div'>) => (
  <HeadingId value={id}>
    <div {...bar} />
  </HeadingId>
);

export const DialogHeading = (props: TypographyProps) => <Typography component="h2" id={use(HeadingId)} {...props} />;
