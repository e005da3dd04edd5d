import { useTexts } from '~/i18n/useTexts';
import { CloseWithBorderIcon } from '../../icons/icons';
import { joinSx } from '../../theme/joinSx';
import { IconButton } from '../items/IconButton';
import { SEARCH_COMPONENT_HEIGHT } from './SEARCH_COMPONENT_HEIGHT';
import { SearchInput, type SearchInputProps } from './SearchInput';

interface Props extends Omit<SearchInputProps, 'keyword' | 'children' | 'classes'> {
  value?: string;
  /** Adds a close button, shown while the field is empty. */
  onClose?: () => void;
}

const FIELD = { flex: 'none', height: SEARCH_COMPONENT_HEIGHT, p: 1, color: 'text.primary', lineHeight: '24px' };

export function SearchWithCancelButton({ value, onClose, sx, ...props }: Props) {
  const text = useTexts();
  return (
    <SearchInput {...props} keyword={value} sx={joinSx(FIELD, sx)}>
      {onClose && !value && (
        <IconButton aria-label={text('common.close')} data-ui-test="closeButton" onClick={() => onClose()}>
          <CloseWithBorderIcon />
        </IconButton>
      )}
    </SearchInput>
  );
}
