import { useTexts } from '~/i18n/useTexts';
import { TabFrame } from '~/components/dialogs/parts/TabFrame';
import type { TabProps } from '~/components/dialogs/parts/TabProps';
import { SelectableUserCard } from './SelectableUserCard';
import { words } from './words';

const PARTICIPANTS = ['contractor', 'admin'] as const;

/** The people of a cell. Nobody can be chosen yet. */
export function CheckboardCellDialogParticipantsTab(tab: TabProps) {
  const text = useTexts();
  return (
    <TabFrame {...tab} title={text('common:participantsCount.participants', { count: PARTICIPANTS.length })}>
      {PARTICIPANTS.map((name) => (
        <SelectableUserCard key={name} user={null} label={words.text(`checkboard.${name}`)} />
      ))}
    </TabFrame>
  );
}
