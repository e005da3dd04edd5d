import { useState } from 'react';
import { KeyCode } from '~/kernel/dom/KeyCode';
import { DialogWithSearch } from '~/components/command-menu/DialogWithSearch';
import { getScreenType } from '~/components/root/getScreenType';
import { words } from '../words';

interface Props {
  /** What is searched for now. */
  value: string;
  onSearch: (text: string) => void;
  onClose: () => void;
}

/** Enter starts the search. */
export function SearchFilterDialog({ value, onSearch, onClose }: Props) {
  const [text, setText] = useState(value);
  const { isMobileScreen, isTabletScreen, isWideScreen } = getScreenType();
  // Who has emptied the field and closes it does not want to search any more.
  const close = () => (value && !text ? onSearch('') : onClose());
  return (
    <DialogWithSearch
      isOpen
      onClose={close}
      searchValue={text}
      onChangeSearchValue={setText}
      searchPlaceholder={words.text('inspectionRequest.search')}
      onKeyPress={({ key }) => key === KeyCode.ENTER && onSearch(text)}
      hideBackdrop={isWideScreen}
      isMobileScreen={isMobileScreen}
      isTabletScreen={isTabletScreen}
    />
  );
}
