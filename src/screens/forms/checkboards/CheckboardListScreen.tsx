import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { Navigation } from '~/page-framework/pages/Navigation';
import { NavigationMenuButton } from '~/components/command-menu/NavigationMenuButton';
import { EmptyText } from '~/components/lists/EmptyText';
import { PagedListView } from '~/components/lists/PagedListView';
import { MAX_CONTENT_WIDTH } from '~/components/theme/sizes/MAX_CONTENT_WIDTH';
import { CheckboardCard } from './CheckboardCard';
import type { CheckboardListPresenter } from './CheckboardListPresenter';
import { words } from './words';

const CARDS = {
  display: 'grid',
  gridTemplateColumns: { xs: 'minmax(0, 1fr)', sm: 'repeat(2, minmax(0, 1fr))', md: 'repeat(3, minmax(0, 1fr))' },
  gap: 3,
};

export const CheckboardListScreen = observer(({ presenter }: { presenter: CheckboardListPresenter }) => (
  <Box sx={{ maxWidth: MAX_CONTENT_WIDTH, mx: 'auto', px: { xs: 2, md: 3 }, py: { xs: 2, md: 3 } }}>
    <PagedListView
      list={presenter.checkboardList}
      renderItem={({ id, title }) => (
        <CheckboardCard
          key={id}
          title={title}
          onClick={() => Navigation.switchPage('checkboard', { 'checkboard-id': id })}
        />
      )}
      element={Box}
      InfiniteScrollProps={{ sx: CARDS }}
      emptyList={<EmptyText title={words.text('checkboard.noBoards')} style={{ height: 120 }} />}
    />
    <NavigationMenuButton hasHotKey />
  </Box>
));
