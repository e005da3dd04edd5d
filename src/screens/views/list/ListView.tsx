import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { useSize } from '~/components/theme/sizes/useSize';
import { ViewActions } from '../actions/ViewActions';
import { ViewItemsList } from '../display/ViewItemsList';
import { ListRow } from './ListRow';
import type { ListViewPresenter } from './ListViewPresenter';

/** A row shows one chip more from each of these widths on, px. Narrower ones have room for the texts only. */
const CHIP_WIDTHS = [600, 800, 1000, 1200];

const CARD = {
  overflow: 'hidden',
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.MEDIUM,
  bgcolor: 'background.paper',
};

export const ListView = observer(({ presenter }: { presenter: ListViewPresenter }) => {
  const [place, setPlace] = useState<HTMLElement | null>(null);
  const width = useSize(place)?.width ?? 0;
  const chipCount = CHIP_WIDTHS.filter((minimum) => width >= minimum).length;
  const hasDownloads = presenter.renderItems.some(({ docUrl }) => docUrl);
  return (
    <div ref={setPlace}>
      <ViewItemsList
        presenter={presenter}
        element={Box}
        InfiniteScrollProps={{ sx: CARD }}
        renderItem={(item, index) => (
          <ListRow
            key={item.id}
            item={item}
            presenter={presenter}
            chipCount={chipCount}
            hasDownloads={hasDownloads}
            isFirst={!index}
            parentElement={place}
          />
        )}
      />
      {presenter.showActions && (
        <ViewActions
          isCheckedSelectAll={presenter.isCheckedSelectAll}
          onClickCheckbox={presenter.onClickSelectAll}
          onClickActions={presenter.showActionDialog}
        />
      )}
    </div>
  );
});
