import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import type { Ref } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SearchWithCancelButton } from '~/components/lists/SearchWithCancelButton';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import type { ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

interface Props {
  presenter: ViewWithSearchManagerPresenter;
  /** Receives the element that the view is drawn into. */
  viewRef: Ref<HTMLDivElement>;
}

const SEARCH = { position: 'sticky', top: 0, zIndex: Z_INDEX_CONST.RAISED, bgcolor: 'background.default' };

export const ViewWithSearch = observer(({ presenter, viewRef }: Props) => {
  const t = useTexts();
  const { searchValue, hasFailed } = presenter;
  return (
    <>
      {searchValue !== null && (
        <SearchWithCancelButton
          startIcon
          autoFocus
          placeholder={t('common:common.search')}
          value={searchValue}
          onChange={(text) => presenter.onChangeSearchValue(text)}
          sx={SEARCH}
        />
      )}
      {hasFailed && <LoadFailure onRetry={presenter.retry} />}
      <Box ref={viewRef} />
    </>
  );
});
