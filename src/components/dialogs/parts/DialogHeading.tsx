import Typography, { type TypographyProps } from '@mui/material/Typography';
import { type ComponentProps, createContext, use } from 'react';

const HeadingId = createContext<string | undefined>(undefined);

/** The bar above a dialog, whose heading names it: the whole bar would add its buttons to the name. */
export const HeadingBar = ({ id, ...bar }: ComponentProps<'div'>) => (
  <HeadingId value={id}>
    <div {...bar} />
  </HeadingId>
);

export const DialogHeading = (props: TypographyProps) => <Typography component="h2" id={use(HeadingId)} {...props} />;
