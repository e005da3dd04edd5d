/*
 * Lays out list components in columns, the long ones in scroll boxes of a fixed height. One
 * constant array of 45 items feeds three of the lists, and one SearchViewModel, made at mount, is
 * shared by the list with dividers and the two selection lists in their loading and empty states.
 * The selection bars and the button that brings them back hang on one boolean. The typed search
 * text is state of its own and reaches only the search field, so typing filters none of the lists.
 */
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Grid from '@mui/material/Grid';
import { type ReactNode, useState } from 'react';
import { ArchiveIcon } from '~/components/icons/icons';
import { EmptyList } from '~/components/lists/EmptyList';
import { EmptyText } from '~/components/lists/EmptyText';
import { IconButton } from '~/components/lists/items/IconButton';
import { InfinityList } from '~/components/lists/InfinityList';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';
import { SearchWithCancelButton } from '~/components/lists/search/SearchWithCancelButton';
import { SelectedList } from '~/components/lists/SelectedList';
import { SelectionList } from '~/components/lists/SelectionList';
import { SearchViewModel } from '~/components/selection/SearchViewModel';
import { SelectionItem } from '~/components/selection/SelectionItem';
import { t } from '../t';
import { Columns } from './Columns';

/**
 * Index 0 gives "1" and index 44 gives "45". The ids are strings, and they serve as React keys in
 * the two infinite lists. Being built once for the module, the array keeps its identity over
 * renders.
 */
const FLOORS = Array.from({ length: 45 }, (_, index) => ({ id: String(index + 1) }));

/**
 * The fixed height with its own overflow makes a list scroll inside its box rather than with the
 * page, and tabIndex lets the keyboard focus that box and scroll it. With isUpward, column-reverse
 * makes scrolling start from the bottom edge, which goes with the inverse flag given to the list
 * inside.
 */
const Window = ({ children, isUpward }: { children: ReactNode; isUpward?: boolean }) => (
  <Box
    tabIndex={0}
    sx={{ height: 320, overflowY: 'auto', ...(isUpward && { display: 'flex', flexDirection: 'column-reverse' }) }}
  >
    {children}
  </Box>
);

const floorOf = ({ id }: { id: string }) => `${t('Этаж', 'Floor')} ${id}`;

export function Lists() {
  // The initializer is a function so that one model lasts as long as the component. A plain "new"
  // here would build another model at each render and throw it away.
  const [search] = useState(() => new SearchViewModel());
  const [typed, setTyped] = useState('');
  const [isSelecting, setIsSelecting] = useState(true);
  // Props common to both bars: one adds a selectedCount of 3, the other leaves the count out. As
  // both take showList from isSelecting, they change together.
  const bar = {
    title: t('Выбрано:', 'Selected:'),
    showList: isSelecting,
    // Only flips the flag. The count is a constant, so the bars come back with the same 3 after
    // the button sets the flag to true.
    onUnselectAll: () => setIsSelecting(false),
    actionButtons: (
      <IconButton aria-label={t('Архивировать', 'Archive')}>
        <ArchiveIcon />
      </IconButton>
    ),
  };
  return (
    <Columns>
      <Window>
        <ListWithDividers
          items={FLOORS}
          searchViewModel={search}
          renderItem={(item) => <SelectionItem item={item} title={floorOf(item)} />}
        />
      </Window>
      <Window>
        <SelectionList searchViewModel={search} isLoading />
      </Window>
      <Window>
        <SelectionList searchViewModel={search} isEmptyList />
      </Window>
      <Window>
        <InfinityList
          items={FLOORS}
          element={Grid}
          InfiniteScrollProps={{ container: true, spacing: 1 }}
          renderItem={(item) => (
            <Grid key={item.id} size={6}>
              <OutlinedCard>{floorOf(item)}</OutlinedCard>
            </Grid>
          )}
        />
      </Window>
      <Window isUpward>
        <InfinityList
          items={FLOORS}
          useNewScroller
          InfiniteScrollProps={{ inverse: true }}
          renderItem={(item) => (
            <OutlinedCard key={item.id} sx={{ mt: 1 }}>
              {floorOf(item)}
            </OutlinedCard>
          )}
        />
      </Window>
      <div>
        <SelectedList {...bar} selectedCount={3} />
        <SelectedList {...bar} />
        {!isSelecting && <Button onClick={() => setIsSelecting(true)}>{t('Выбрать', 'Select')}</Button>}
        <OutlinedCard sx={{ p: 0 }}>
          <SearchWithCancelButton
            value={typed}
            onChange={setTyped}
            startIcon
            placeholder={t('Поиск', 'Search')}
            onClose={() => {}}
          />
        </OutlinedCard>
      </div>
      <OutlinedCard sx={{ height: 280 }}>
        <EmptyList
          title={t('Документов пока нет', 'No documents yet')}
          message={t('Сформированные документы появятся здесь.', 'The documents that you generate will be shown here.')}
        />
      </OutlinedCard>
      <OutlinedCard sx={{ height: 280 }}>
        <EmptyText title={t('Нет совпадений', 'No match')} />
      </OutlinedCard>
    </Columns>
  );
}
