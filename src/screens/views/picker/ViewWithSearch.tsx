import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import type { Ref } from 'react';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { SearchField } from '~/components/lists/search/SearchField';
import { getScreenType } from '~/components/root/getScreenType';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import type { ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

interface Props {
  presenter: ViewWithSearchManagerPresenter;
  /** Receives the element that the view is drawn into. */
  viewRef: Ref<HTMLDivElement>;
}

const SEARCH = { position: 'sticky', top: 0, zIndex: Z_INDEX_CONST.RAISED, pb: 1, bgcolor: 'background.default' };

export const ViewWithSearch = observer(({ presenter, viewRef }: Props) => {
  const { searchValue, isLoading, hasFailed } = presenter;
  return (
    <>
      {searchValue !== null && (
        <Box sx={SEARCH}>
          {/* On narrow screens the on-screen keyboard would cover the rows. */}
          <SearchField model={presenter} autofocus={getScreenType().isWideScreen} />
        </Box>
      )}
      {isLoading && <SkeletonRows />}
      {hasFailed && <LoadFailure onRetry={presenter.retry} />}
      <div ref={viewRef} />
    </>
  );
});
