import Typography, { type TypographyProps } from '@mui/material/Typography';
import { type ComponentProps, createContext, use } from 'react';

const HeadingId = createContext<string | undefined>(undefined);

/**
 * The bar above a dialog. The dialog is named by the element with this id: it goes to the heading, as the whole bar would add its buttons
 * to the name.
 */
export const HeadingBar = ({ id, ...bar }: ComponentProps<'div'>) => (
  <HeadingId value={id}>
    <div {...bar} />
  </HeadingId>
);

export const DialogHeading = (props: TypographyProps) => <Typography component="h2" id={use(HeadingId)} {...props} />;
