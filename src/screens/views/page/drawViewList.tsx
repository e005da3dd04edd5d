import Box from '@mui/material/Box';
import ListItemButton from '@mui/material/ListItemButton';
import Typography from '@mui/material/Typography';
import { whileShown } from '~/kernel/base/whileShown';
import { Navigation } from '~/page-framework/pages/Navigation';
import { ArrowForwardIcon } from '~/components/icons/icons';
import { TwoLines } from '~/components/lists/items/TwoLines';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { MAX_CONTENT_WIDTH } from '~/components/theme/sizes/MAX_CONTENT_WIDTH';
import { FormList } from '~/screens/forms/instances/FormList';
import { ViewListPresenter } from './ViewListPresenter';
import { words } from './words';

/** The same in every language, like the titles that organisations give. */
const NO_TITLE = 'Представление без названия';

const ViewListScreen = ({ presenter }: { presenter: ViewListPresenter }) => (
  <>
    <Box sx={{ maxWidth: MAX_CONTENT_WIDTH, mx: 'auto', px: { xs: 2, md: 3 }, pt: { xs: 2, md: 3 } }}>
      <Typography variant="h4" component="h1" sx={{ typography: { xs: 'h6', md: 'h4' } }}>
        {words.text('title')}
      </Typography>
    </Box>
    <FormList
      list={presenter.views}
      emptyText={words.text('empty')}
      renderItem={({ id, title }) => (
        <ListItemButton
          key={id}
          data-ui-test="view"
          onClick={() => Navigation.switchPage('view', { 'view-id': id })}
          sx={{ gap: 1, minHeight: 56 }}
        >
          <TwoLines title={title || NO_TITLE} />
          <ArrowForwardIcon color="action" />
        </ListItemButton>
      )}
    />
  </>
);

export const drawViewList: DrawScreen = (place) => {
  const presenter = new ViewListPresenter();
  renderRoot(place, <ViewListScreen presenter={presenter} />);
  return whileShown(() => [presenter.views.open()]);
};
