import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { KeyboardUtils } from '~/kernel/dom/KeyboardUtils';
import { useTexts } from '~/i18n/useTexts';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';
import { SearchWithCancelButton } from './SearchWithCancelButton';

export interface SearchModel {
  readonly searchValue: string | null;
  onChangeSearchValue(text: string): void;
}

interface Props {
  model: SearchModel;
  autofocus?: boolean;
}

const FRAME = {
  border: 1,
  borderColor: 'var(--divider)',
  borderRadius: CORNER_RADIUS.SMALL,
  bgcolor: 'background.paper',
  '&.Mui-focused': { borderColor: 'warning.500' },
};

/** The search above a list. It observes the model by itself, so that typing does not re-render the rows. */
export const SearchField = observer(({ model, autofocus }: Props) => {
  const text = useTexts();
  const input = useRef<HTMLInputElement>(null);
  return (
    <SearchWithCancelButton
      value={model.searchValue ?? ''}
      placeholder={text('common.search')}
      startIcon
      autoFocus={autofocus}
      inputRef={input}
      onChange={(typed) => model.onChangeSearchValue(typed)}
      onKeyPress={(event) => KeyboardUtils.handleEnter(event, input)}
      sx={FRAME}
    />
  );
});
