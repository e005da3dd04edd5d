/*
 * Composes the gallery page out of titled groups, each holding one or two samples. The samples get
 * no props from here, so a group can be moved or taken out without changing the others. The titles
 * are translated during render and not kept in constants, so a new render picks up the language in
 * use at that time.
 */
import { t } from '../t';
import { useAppState } from '../useAppState';
import { CommandMenu } from './CommandMenu';
import { Controls } from './Controls';
import { Dialogs } from './Dialogs';
import { FileTiles } from './FileTiles';
import { Group } from './Group';
import { Header } from './Header';
import { Icons } from './Icons';
import { Indicators } from './Indicators';
import { Menus } from './Menus';
import { Notices } from './Notices';
import { Page } from './Page';
import { People } from './People';
import { Pickers } from './Pickers';
import { Theme } from './Theme';

/** Draws every component of the newer screens in its states. */
export function ComponentsSection() {
  // Called for its effect as a hook, since the result is dropped. Like other hooks it has to run
  // on every render, before the return and outside conditions.
  useAppState();
  return (
    <Page title={t('Компоненты', 'Components')}>
      <Group title={t('Диалоги', 'Dialogs')}>
        <Dialogs />
      </Group>
      <Group title={t('Шапка и боковое меню', 'Header and side menu')}>
        <Header />
      </Group>
      <Group title={t('Меню и фильтры', 'Menus and chips')}>
        <Menus />
        <CommandMenu />
      </Group>
      <Group title={t('Даты и время', 'Dates and times')}>
        <Pickers />
      </Group>
      <Group title={t('Уведомления', 'Notices')}>
        <Notices />
      </Group>
      <Group title={t('Поля и кнопки', 'Fields and buttons')}>
        <Controls />
      </Group>
      <Group title={t('Файлы', 'Files')}>
        <FileTiles />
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
    </Page>
  );
}
