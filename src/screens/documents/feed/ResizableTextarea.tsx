import InputBase from '@mui/material/InputBase';

interface Props {
  value: string;
  /** Shown while the box is empty. */
  defaultValue: string;
  onChange: (text: string) => void;
  minRows: number;
  maxRows: number;
  disabled?: boolean;
}

/** A text box that grows with its text. */
export const ResizableTextarea = ({ defaultValue, onChange, ...box }: Props) => (
  <InputBase
    {...box}
    multiline
    fullWidth
    id="input-feed"
    placeholder={defaultValue}
    onChange={({ target }) => onChange(target.value)}
    slotProps={{ input: { 'aria-label': defaultValue } }}
  />
);
