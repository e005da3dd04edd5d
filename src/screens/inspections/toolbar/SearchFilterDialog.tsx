import { type KeyboardEvent, useState } from 'react';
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
  // An emptied field ends the search, also if the dialog is closed without Enter.
  const close = () => (value && !text ? onSearch('') : onClose());
  function onKeyPress(event: KeyboardEvent): void {
    if (event.key !== KeyCode.ENTER) return;
    // The button that opened the dialog gets the focus back now, and this key would press it.
    event.preventDefault();
    onSearch(text);
  }
  return (
    <DialogWithSearch
      isOpen
      onClose={close}
      searchValue={text}
      onChangeSearchValue={setText}
      searchPlaceholder={words.text('inspectionRequest.search')}
      onKeyPress={onKeyPress}
      hideBackdrop={isWideScreen}
      isMobileScreen={isMobileScreen}
      isTabletScreen={isTabletScreen}
    />
  );
}
