/*
 * Lays out buttons, toggles, inputs and tabs side by side in their usual, disabled and error
 * states. One list of work names feeds the chip, the checkboxes, the radio, the select, the
 * autocomplete and the tabs. Apart from the selected tab the inputs are uncontrolled, so what a
 * user types or ticks stays inside each control and is lost on unmount.
 */
import Autocomplete from '@mui/material/Autocomplete';
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import Chip from '@mui/material/Chip';
import FormControlLabel from '@mui/material/FormControlLabel';
import IconButton from '@mui/material/IconButton';
import MenuItem from '@mui/material/MenuItem';
import Radio from '@mui/material/Radio';
import Switch from '@mui/material/Switch';
import Tab from '@mui/material/Tab';
import Tabs from '@mui/material/Tabs';
import TextField from '@mui/material/TextField';
import { useState } from 'react';
import { HintBelow } from '~/components/dialogs/parts/HintBelow';
import { SearchIcon } from '~/components/icons/icons';
import { t } from '../t';
import { Row } from './Row';

/**
 * The const assertion keeps the literal types; as plain strings the values would not fit the
 * variant prop of the button.
 */
const VARIANTS = ['contained', 'outlined', 'text'] as const;
/**
 * Crossed with the variants above: each of the three rows has three sized buttons, then a cancel
 * and a disabled one, which makes 15 in all.
 */
const SIZES = ['small', 'medium', 'large'] as const;

/**
 * The empty delete handler on the chip is needed, because the chip draws its delete icon only when
 * a handler is given. The deadline field pairs an impossible date, day 32, with a fixed error
 * flag; nothing here validates the text.
 */
export function Controls() {
  // An index and not a name: the tabs are given no value of their own, so each one counts by its
  // position, and 0 selects the first work.
  const [tab, setTab] = useState(0);
  // The names also serve as React keys and select values, so they must differ from one another.
  // Positions 0 to 2 are read directly below, so the list needs at least three entries.
  const works = [t('Бетонные работы', 'Concrete'), t('Кровля', 'Roofing'), t('Отделка', 'Finishing')];
  return (
    <>
      {VARIANTS.map((variant) => (
        <Row key={variant}>
          {SIZES.map((size) => (
            <Button key={size} variant={variant} size={size} color="primary">
              {t('Сохранить', 'Save')}
            </Button>
          ))}
          <Button variant={variant}>{t('Отменить', 'Cancel')}</Button>
          <Button variant={variant} color="primary" disabled>
            {t('Недоступно', 'Disabled')}
          </Button>
        </Row>
      ))}
      <Row>
        <HintBelow hint={{ title: t('Найти', 'Search'), hotKey: 'Ctrl+F' }}>
          <IconButton aria-label={t('Найти', 'Search')}>
            <SearchIcon />
          </IconButton>
        </HintBelow>
        <IconButton disabled aria-label={t('Найти', 'Search')}>
          <SearchIcon />
        </IconButton>
        <Switch defaultChecked slotProps={{ input: { 'aria-label': t('Включено', 'On') } }} />
        <Chip label={works[0]} onDelete={() => {}} />
        <FormControlLabel control={<Checkbox defaultChecked />} label={works[0]} />
        <FormControlLabel control={<Radio />} label={works[1]} />
        <FormControlLabel control={<Checkbox />} label={works[2]} disabled />
      </Row>
      <Box
        sx={{ display: 'grid', gridTemplateColumns: 'repeat(auto-fit, minmax(min(100%, 260px), 1fr))', gap: 2, mb: 3 }}
      >
        <TextField label={t('Название', 'Name')} placeholder={t('Введите название', 'Enter a name')} />
        <TextField
          label={t('Срок', 'Deadline')}
          defaultValue="32.01.2026"
          error
          helperText={t('Такого дня нет', 'No such day')}
        />
        <TextField select label={t('Вид работ', 'Type of work')} defaultValue={works[0]}>
          {works.map((work) => (
            <MenuItem key={work} value={work}>
              {work}
            </MenuItem>
          ))}
        </TextField>
        <Autocomplete
          options={works}
          renderInput={(props) => <TextField {...props} label={t('Поиск работ', 'Find work')} />}
        />
        <TextField label={t('Недоступно', 'Disabled')} defaultValue={works[0]} disabled />
      </Box>
      <Tabs value={tab} onChange={(_, chosen: number) => setTab(chosen)} textColor="inherit">
        {works.map((work) => (
          <Tab key={work} label={work} />
        ))}
      </Tabs>
    </>
  );
}
