import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import { Fragment, type ReactNode } from 'react';
import { EmptyText } from '~/components/lists/EmptyText';
import { PagedListView, type ShownList } from '~/components/lists/PagedListView';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { MAX_CONTENT_WIDTH } from '~/components/theme/sizes/MAX_CONTENT_WIDTH';

interface Props<Item> {
  list: ShownList<Item>;
  renderItem: (item: Item) => ReactNode;
  emptyText: string;
  /** Stands above the list, at the right. */
  action?: ReactNode;
}

const BLOCK = {
  overflow: 'hidden',
  borderRadius: CORNER_RADIUS.LARGE,
  bgcolor: 'background.paper',
};

/** The rows of a page about forms: one white block in a centred column. */
export const FormList = <Item extends { id: string }>({ list, renderItem, emptyText, action }: Props<Item>) => (
  <Box
    sx={{
      boxSizing: 'border-box',
      maxWidth: MAX_CONTENT_WIDTH,
      mx: 'auto',
      px: { xs: 2, md: 3 },
      py: { xs: 1, md: 3 },
    }}
  >
    {action && <Box sx={{ display: 'flex', justifyContent: 'flex-end', mb: 1 }}>{action}</Box>}
    <PagedListView
      list={list}
      renderItem={(item, index) => (
        <Fragment key={item.id}>
          {index > 0 && <Divider />}
          {renderItem(item)}
        </Fragment>
      )}
      element={Box}
      InfiniteScrollProps={{ sx: BLOCK }}
      emptyList={<EmptyText title={emptyText} style={{ height: 120 }} />}
    />
  </Box>
);
