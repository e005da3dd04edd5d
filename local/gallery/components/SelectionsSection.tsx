/*
 * Composes one page out of four groups: fields over a large local list, fields filled from the
 * server, single rows and whole lists. No data passes between the groups, as each child gets no
 * props and keeps its own state.
 */
import { t } from '../t';
import { useAppState } from '../useAppState';
import { Fields } from './Fields';
import { Group } from './Group';
import { Lists } from './Lists';
import { Page } from './Page';
import { Rows } from './Rows';
import { ServerFields } from './ServerFields';

/** Draws the lists, rows and selection fields of the newer screens in their states. */
export function SelectionsSection() {
  // Called for the hook itself, as its result is not used here. Like any hook it must run at each
  // render, ahead of any early return.
  useAppState();
  return (
    <Page title={t('Списки и выбор', 'Lists and selections')}>
      <Group title={t('Выбор из 3000 человек', 'Choosing among 3,000 people')}>
        <Fields />
      </Group>
      <Group title={t('Выбор с сервера', 'Choosing from the server')}>
        <ServerFields />
      </Group>
      <Group title={t('Строки', 'Rows')}>
        <Rows />
      </Group>
      <Group title={t('Списки', 'Lists')}>
        <Lists />
      </Group>
    </Page>
  );
}
