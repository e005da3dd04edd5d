import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { type ReactNode, useState } from 'react';
import { ArchiveIcon } from '~/components/icons/icons';
import { EmptyList } from '~/components/lists/EmptyList';
import { EmptyText } from '~/components/lists/EmptyText';
import { IconButton } from '~/components/lists/IconButton';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { OutlinedCard } from '~/components/lists/OutlinedCard';
import { SearchWithCancelButton } from '~/components/lists/SearchWithCancelButton';
import { SelectedList } from '~/components/lists/SelectedList';
import { SelectionList } from '~/components/lists/SelectionList';
import { SearchViewModel } from '~/components/selection/SearchViewModel';
import { SelectionItem } from '~/components/selection/SelectionItem';
import { t } from '../t';
import { Columns } from './Columns';

const FLOORS = Array.from({ length: 45 }, (_, index) => ({ id: String(index + 1) }));

const Window = ({ children }: { children: ReactNode }) => <Box sx={{ height: 320, overflowY: 'auto' }}>{children}</Box>;

export function Lists() {
  const [search] = useState(() => new SearchViewModel());
  const [typed, setTyped] = useState('');
  const [isSelecting, setIsSelecting] = useState(true);
  const bar = {
    title: t('Выбрано:', 'Selected:'),
    showList: isSelecting,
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
          renderItem={(item) => <SelectionItem item={item} title={`${t('Этаж', 'Floor')} ${item.id}`} />}
        />
      </Window>
      <Window>
        <SelectionList searchViewModel={search} isLoading />
      </Window>
      <Window>
        <SelectionList searchViewModel={search} isEmptyList />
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
