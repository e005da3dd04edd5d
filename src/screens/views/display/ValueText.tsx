import Typography, { type TypographyProps } from '@mui/material/Typography';

/** A text that the function of a view has made, or what stands in its place. */
export interface Value {
  value?: unknown;
  placeholder?: unknown;
}

const isText = (value: unknown): value is string | number =>
  (typeof value === 'string' && value !== '') || typeof value === 'number';

/** The text to display. Scripts may return anything, and a record would end the whole drawing. */
export function getText({ value, placeholder }: Value = {}): string {
  const text = isText(value) ? value : placeholder;
  return isText(text) ? String(text) : '';
}

type Props = { text?: Value } & Omit<TypographyProps, 'children'>;

/** A placeholder is paler than a value. */
export const ValueText = ({ text, ...props }: Props) => (
  <Typography component="div" color={isText(text?.value) ? 'textPrimary' : 'textSecondary'} {...props}>
    {getText(text)}
  </Typography>
);
