import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { ReactNode } from 'react';
import { ScreenProviders } from '~/components/root/ScreenProviders';
import { t } from '../t';
import { useAppState } from '../useAppState';
import { Controls } from './Controls';
import { Dialogs } from './Dialogs';
import { Header } from './Header';
import { Icons } from './Icons';
import { Indicators } from './Indicators';
import { Menus } from './Menus';
import { Notices } from './Notices';
import { People } from './People';
import { Theme } from './Theme';

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <Box component="section" sx={{ mb: 5 }}>
    <Typography variant="h5" component="h2" sx={{ mb: 2 }}>
      {title}
    </Typography>
    {children}
  </Box>
);

/** Draws every component of the newer screens in its states. */
export function ComponentsSection() {
  useAppState();
  return (
    <ScreenProviders>
      <Box component="main" sx={{ maxWidth: 1128, mx: 'auto', p: { xs: 2, sm: 3 } }}>
        <Typography variant="h4" component="h1" sx={{ mb: 4 }}>
          {t('Компоненты', 'Components')}
        </Typography>
        <Group title={t('Диалоги', 'Dialogs')}>
          <Dialogs />
        </Group>
        <Group title={t('Шапка и боковое меню', 'Header and side menu')}>
          <Header />
        </Group>
        <Group title={t('Меню и фильтры', 'Menus and chips')}>
          <Menus />
        </Group>
        <Group title={t('Уведомления', 'Notices')}>
          <Notices />
        </Group>
        <Group title={t('Поля и кнопки', 'Fields and buttons')}>
          <Controls />
        </Group>
        <Group title={t('Люди', 'People')}>
          <People />
        </Group>
        <Group title={t('Состояния', 'States')}>
          <Indicators />
        </Group>
        <Group title={t('Значки', 'Icons')}>
          <Icons />
        </Group>
        <Group title={t('Цвета и тексты', 'Colours and texts')}>
          <Theme />
        </Group>
      </Box>
    </ScreenProviders>
  );
}
