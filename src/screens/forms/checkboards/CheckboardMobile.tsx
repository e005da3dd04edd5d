import KeyboardArrowDown from '@mui/icons-material/KeyboardArrowDown';
import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import List from '@mui/material/List';
import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { CloseWithBorderIcon } from '~/components/icons/icons';
import { EmptyText } from '~/components/lists/EmptyText';
import { IconButton } from '~/components/lists/items/IconButton';
import { SearchInput } from '~/components/lists/search/SearchInput';
import { TwoLines } from '~/components/lists/items/TwoLines';
import { Drawer } from '~/components/root/Drawer';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { CheckboardPresenter } from './CheckboardPresenter';
import { StatusIcon } from './StatusIcon';

interface Props {
  presenter: CheckboardPresenter;
}

const ROW_PX = 64;
const BLOCK = { p: 0, borderRadius: CORNER_RADIUS.LARGE, bgcolor: 'background.paper', overflow: 'hidden' };

const RowPicker = observer(
  ({ presenter, isOpen, onOpen, onClose }: Props & Record<'onOpen' | 'onClose', () => void> & { isOpen: boolean }) => {
    const text = useTexts();
    const { rowDictionary, searchValue, sortedRowCells, onEnterSearchValue } = presenter;
    return (
      <Drawer isOpen={isOpen} onOpen={onOpen} onClose={onClose} label={rowDictionary.name} height="80dvh">
        <Box sx={{ px: 2, pb: 1 }}>
          <SearchInput
            startIcon
            keyword={searchValue}
            placeholder={text('common:common.search')}
            onChange={onEnterSearchValue}
            sx={BLOCK}
          >
            {searchValue && (
              <IconButton aria-label={text('common:common.reset')} onClick={() => onEnterSearchValue('')}>
                <CloseWithBorderIcon />
              </IconButton>
            )}
          </SearchInput>
        </Box>
        <Box sx={{ flex: 1, overflowY: 'auto', px: 2, pb: 2 }}>
          {sortedRowCells.length ? (
            <List sx={BLOCK}>
              {sortedRowCells.map((value, index) => (
                <ListItem key={value.id} disablePadding divider={index < sortedRowCells.length - 1}>
                  <ListItemButton
                    selected={value === rowDictionary.values[presenter.currentRowValueIndex]}
                    sx={{ minHeight: 56 }}
                    onClick={() => {
                      presenter.setCurrentRowValueIndex(rowDictionary.values.indexOf(value));
                      onClose();
                    }}
                  >
                    {value.name}
                  </ListItemButton>
                </ListItem>
              ))}
            </List>
          ) : (
            <EmptyText title={text('common:common.nothingFound')} style={{ height: ROW_PX }} />
          )}
        </Box>
      </Drawer>
    );
  },
);

/** All statuses have the same icon, so the name stands beside the colour. */
const CellState = observer(({ presenter, id, title }: Props & { id: string; title?: string }) => {
  const status = presenter.getStatus(id);
  return (
    <>
      <TwoLines title={title} description={status?.name} />
      <StatusIcon status={status} />
    </>
  );
});

/** A phone shows one row of the board at a time. */
export const CheckboardMobile = observer(({ presenter }: Props) => {
  const [isPicking, setIsPicking] = useState(false);
  const fieldId = useId();
  const { rowDictionary, columnDictionary, checkboardData, currentRowValueIndex: row } = presenter;
  const cells = columnDictionary.values.flatMap((value, column) => {
    const id = checkboardData[row]?.[column];
    return id ? [{ id, value, column }] : [];
  });
  useEffect(() => void presenter.runHooks(checkboardData[row] ?? []), [presenter, checkboardData, row]);
  const open = () => {
    presenter.onEnterSearchValue('');
    setIsPicking(true);
  };
  return (
    <Box sx={{ p: 2 }}>
      <TextField
        id={fieldId}
        fullWidth
        label={rowDictionary.name}
        value={rowDictionary.values[row]?.name ?? ''}
        onClick={open}
        onKeyDown={({ key }) => key === 'Enter' && open()}
        slotProps={{
          input: { readOnly: true, endAdornment: <KeyboardArrowDown color="action" /> },
          htmlInput: { 'aria-haspopup': 'dialog', 'data-ui-test': 'checkboardRow' },
        }}
      />
      <List sx={{ ...BLOCK, mt: 2 }}>
        {cells.map(({ id, value, column }, index) => (
          <ListItem key={id} disablePadding sx={{ display: 'block' }}>
            {index > 0 && <Divider />}
            <ListItemButton
              sx={{ gap: 2, minHeight: ROW_PX }}
              onClick={() => presenter.handleClickElementInColumn(row, column)}
            >
              <CellState presenter={presenter} id={id} title={value.name} />
            </ListItemButton>
          </ListItem>
        ))}
      </List>
      <RowPicker presenter={presenter} isOpen={isPicking} onOpen={open} onClose={() => setIsPicking(false)} />
    </Box>
  );
});
