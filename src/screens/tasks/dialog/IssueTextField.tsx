import TextField from '@mui/material/TextField';
import type { ReactNode } from 'react';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { useTypedText } from '../fields/useTypedText';
import { words } from './words';

interface Props {
  label: string;
  placeholder: string;
  value: string;
  maxLength: number;
  minRows?: number;
  disabled?: boolean;
  helperText?: ReactNode;
  /** Called when the field is left with another text. */
  onSave: (text: string) => void;
}

export function IssueTextField({ value, maxLength, onSave, ...field }: Props) {
  const { text, onChange, leave } = useTypedText(value);
  // Other programs store longer texts, whose end must outlast a correction.
  const limit = Math.max(maxLength, value.length, text.length);
  return (
    <TextField
      {...field}
      fullWidth
      multiline
      value={text}
      // Some on-screen keyboards ignore the limit of the input itself.
      onChange={({ target }) => onChange(target.value.slice(0, limit))}
      onBlur={() => {
        const { edited, replaced } = leave() ?? {};
        if (replaced) notify('warning', words.text('issueDialog.event.replaces', escapeHtml(replaced)), UNTIL_CLOSED);
        if (edited !== undefined) onSave(edited);
      }}
      slotProps={{ htmlInput: { maxLength: limit } }}
    />
  );
}
