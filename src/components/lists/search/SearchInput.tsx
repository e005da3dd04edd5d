import InputBase, { type InputBaseProps } from '@mui/material/InputBase';
import type { KeyboardEvent, ReactNode, Ref } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { SearchIcon } from '../../icons/icons';
import type { Styled } from '../Styled';

export interface SearchInputProps extends Styled, Pick<InputBaseProps, 'placeholder' | 'autoFocus' | 'sx'> {
  keyword?: string;
  onChange?: (text: string) => void;
  onKeyPress?: (event: KeyboardEvent) => void;
  startIcon?: boolean;
  inputRef?: Ref<HTMLInputElement>;
  classes?: { searchInput?: string };
  /** Rendered at the end of the field. */
  children?: ReactNode;
}

export function SearchInput({
  keyword = '',
  onChange,
  onKeyPress,
  startIcon,
  classes = {},
  children,
  ...props
}: SearchInputProps) {
  const text = useTexts();
  return (
    <InputBase
      fullWidth
      {...props}
      value={keyword}
      onChange={({ target }) => onChange?.(target.value)}
      onKeyDown={onKeyPress}
      startAdornment={startIcon && <SearchIcon color="action" sx={{ mx: 1 }} />}
      endAdornment={children}
      slotProps={{
        input: {
          className: classes.searchInput,
          role: 'searchbox',
          'aria-label': props.placeholder ?? text('common.search'),
          autoComplete: 'off',
          enterKeyHint: 'search',
          sx: { px: 1, py: 1, '&::placeholder': { color: 'text.secondary', opacity: 1 }, '&&:focus': { outline: 0 } },
        },
      }}
    />
  );
}
