import Box from '@mui/material/Box';
import type { Ref } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { SearchWithCancelButton } from '~/components/lists/SearchWithCancelButton';

interface Props {
  /** Receives the element that the view is drawn into. */
  viewRef: Ref<HTMLDivElement>;
  /** Null for a view without a search. */
  searchValue: string | null;
  onChangeSearchValue: (text: string) => void;
  className?: string;
}

export function ViewWithSearch({ viewRef, searchValue, onChangeSearchValue, className }: Props) {
  const t = useTexts();
  return (
    <Box className={className} sx={{ display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0 }}>
      {searchValue !== null && (
        <SearchWithCancelButton
          startIcon
          autoFocus
          placeholder={t('common:common.search')}
          value={searchValue}
          onChange={onChangeSearchValue}
        />
      )}
      <Box ref={viewRef} sx={{ flex: 1 }} />
    </Box>
  );
}
