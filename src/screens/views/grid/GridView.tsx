import Grid from '@mui/material/Grid';
import { observer } from 'mobx-react-lite';
import { useSize } from '~/components/theme/sizes/useSize';
import { ViewItemsList } from '../display/ViewItemsList';
import type { GridViewPresenter } from './GridViewPresenter';
import { GridViewItem } from './GridViewItem';
import { getColumnCount } from './gridSizes';

const WHOLE_WIDTH = 12;
const CONTAINER = { container: true, spacing: 2 };

export const GridView = observer(({ presenter }: { presenter: GridViewPresenter }) => {
  const width = useSize(presenter.scrollableTarget)?.width ?? 0;
  const size = WHOLE_WIDTH / getColumnCount(width);
  return (
    <ViewItemsList
      presenter={presenter}
      element={Grid}
      InfiniteScrollProps={CONTAINER}
      renderItem={(item) => <GridViewItem key={item.id} item={item} size={size} presenter={presenter} />}
    />
  );
});
