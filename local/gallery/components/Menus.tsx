/*
 * Shows popover menus on clickable cards, a toolbar with filter chips and an action dialog, and a
 * row of chips by size. The cards write each handled click to a visible log, so one can read which
 * handlers ran and in what order. The toolbar keeps two states of its own, the remaining filters
 * and the element that the dialog is anchored to. The cards and the toolbar share no state.
 */
import Box from '@mui/material/Box';
import ListItemButton from '@mui/material/ListItemButton';
import Paper from '@mui/material/Paper';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AddIcon, CalendarIcon, DeleteIcon, EditIcon, FilterIcon, MoreIcon, MoveIcon } from '~/components/icons/icons';
import { SortIcon } from '~/components/icons/SortIcon';
import type { MenuAction } from '~/components/menus/ActionMenuList';
import { Chip } from '~/components/menus/Chip';
import { ChipSize } from '~/components/menus/ChipSize';
import { FilterChip } from '~/components/menus/FilterChip';
import { MoreActionDialog } from '~/components/menus/MoreActionDialog';
import { PopoverMenu } from '~/components/menus/PopoverMenu';
import { ToolbarAction } from '~/components/menus/ToolbarAction';
import { getScreenType } from '~/components/root/getScreenType';
import { ERROR_COLOR_HUES } from '~/components/theme/colors/ERROR_COLOR_HUES';
import { t } from '../t';
import { Row } from './Row';

/**
 * Each string is at once the variant of a menu, the text of its card and the item handed to the
 * menu's actions, which is how a log entry tells its card, as in "edit drawer".
 */
const VARIANTS = ['popper', 'popover', 'drawer'];
const SIZES = [ChipSize.ExtraSmall, ChipSize.Small, ChipSize.Medium, ChipSize.Large];

/**
 * Russian and English text of each filter. The tuple type is what allows t(...filter), since a
 * plain string[] cannot be spread into fixed parameters. The English text is also the React key,
 * so it must differ between entries.
 */
const FILTERS: [string, string][] = [
  ['На проверке', 'Under review'],
  ['Анна Петрова', 'Anna Petrova'],
];

function Cards() {
  const [done, setDone] = useState<string[]>([]);
  // Appends through the updater form, so two notes within one event are both kept. Were a click on
  // Edit to reach the card as well, the log would read "edit popper, open popper"; with a plain
  // value the second would overwrite the first.
  const note = (what: string) => setDone((former) => [...former, what]);
  // The second argument of onClick is the item given to PopoverMenu, here the variant. "Move" is
  // disabled and has no handler, so it can never add to the log.
  const actions: MenuAction<string>[] = [
    { title: t('Изменить', 'Edit'), icon: <EditIcon />, onClick: (_, card) => note(`edit ${card}`) },
    { title: t('Переместить', 'Move'), icon: <MoveIcon />, disabled: true },
    {
      title: t('Удалить', 'Delete'),
      icon: <DeleteIcon />,
      color: ERROR_COLOR_HUES[500],
      onClick: (_, card) => note(`delete ${card}`),
    },
  ];
  return (
    <Row>
      {VARIANTS.map((variant) => (
        <Paper
          key={variant}
          data-card={variant}
          onClick={() => note(`open ${variant}`)}
          sx={{ display: 'flex', alignItems: 'center', justifyContent: 'space-between', width: 240, p: 1, pl: 2 }}
        >
          {variant}
          <PopoverMenu variant={variant} options={actions} item={variant} />
        </Paper>
      ))}
      <Typography variant="body2" component="output" color="textSecondary" data-ui-test="menuLog">
        {done.join(', ')}
      </Typography>
    </Row>
  );
}

/**
 * An observer redraws only for observables read while it renders, so the getScreenType() call has
 * to stay inside the render to be tracked.
 */
const Toolbar = observer(() => {
  // Deleting a chip makes a new array without that tuple, compared by reference, and leaves the
  // constant as it was. That is why restore can bring both chips back. With one chip left
  // hasFilters is still true; with none it is false.
  const [filters, setFilters] = useState(FILTERS);
  // Holds both facts about the dialog: an element means open and says where to place it, null
  // means closed. It is set from currentTarget, the element that carries the handler, and not from
  // target, which could be the icon within it.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const close = () => setAnchor(null);
  const restore = () => setFilters(FILTERS);
  return (
    <Row>
      <Box>
        <ToolbarAction item={{ icon: <AddIcon />, tooltipTitle: t('Создать', 'Create'), disabled: true }} />
        <ToolbarAction
          item={{ icon: <FilterIcon />, tooltipTitle: t('Фильтр', 'Filter'), hotKey: 'F', onClick: restore }}
        />
        <ToolbarAction
          item={{ icon: <MoreIcon />, tooltipTitle: 'MoreActionDialog' }}
          onClick={({ currentTarget }) => setAnchor(currentTarget)}
        />
      </Box>
      <Box>
        {filters.map((filter) => (
          <FilterChip
            key={filter[1]}
            item={filter}
            label={t(...filter)}
            tooltipTitle={t('Фильтр', 'Filter')}
            onDelete={(gone) => setFilters(filters.filter((each) => each !== gone))}
          />
        ))}
      </Box>
      <MoreActionDialog
        open={Boolean(anchor)}
        anchorEl={anchor}
        onClose={close}
        isWideScreen={getScreenType().isWideScreen}
        hasFilters={filters.length > 0}
        onClickGenerateReport={close}
        sortComponent={
          <ListItemButton onClick={close} sx={{ flex: 'none', gap: 2, height: 56 }}>
            <SortIcon color="action" />
            {t('По дате создания', 'By creation date')}
          </ListItemButton>
        }
      />
    </Row>
  );
});

/**
 * The chips by size print the value of the size itself in their label and use it as their key, so
 * the values must differ.
 */
export const Menus = () => (
  <>
    <Cards />
    <Toolbar />
    <Row>
      {SIZES.map((size) => (
        <Chip key={size} size={size} icon={<CalendarIcon />} label={`${size} px`} />
      ))}
      <Chip withDeleteIcon={false} label={t('Без крестика', 'Without a cross')} />
    </Row>
  </>
);
