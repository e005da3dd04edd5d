import Breadcrumbs from '@mui/material/Breadcrumbs';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { notify } from '~/kernel/ports/notify';
import { useOnline } from '~/server/session/useOnline';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';
import { TEXT_LENGTH, TITLE_LENGTH } from '../fields/textLengths';
import { words as fieldWords } from '../fields/words';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { IssueTextField } from './IssueTextField';
import type { TaskFields } from './TaskFields';
import type { TypedField } from './UnsavedTexts';
import { words } from './words';

const CODE_LENGTH = 25;

const StructureElement = ({ items }: { items: TaskFields['elementStructure'] }) => (
  <div role="group" aria-label={words.text('issueDialog.tab.main.structureElement')}>
    <CustomLabel label={words.text('issueDialog.tab.main.structureElement')} />
    <OutlinedCard>
      <Breadcrumbs separator="/" maxItems={100}>
        {items.map(({ id, title }, index) => (
          <Typography key={id} color={index === items.length - 1 ? 'textPrimary' : 'textSecondary'}>
            {title}
          </Typography>
        ))}
      </Breadcrumbs>
    </OutlinedCard>
  </div>
);

export const IssueTextFields = observer(({ viewModel }: { viewModel: IssueDialogViewModel }) => {
  const { taskFields, updateTaskField } = viewModel;
  const isOnline = useOnline();
  const disabled = !viewModel.rights.canEditTask;

  const save = (field: TypedField) => (text: string) => void updateTaskField(field, text);

  function saveCode(code: string): void {
    if (code.trim()) save('code')(code);
    else notify('error', words.key('issueDialog.error.empty'));
  }

  return (
    <>
      <IssueTextField
        label={words.text('issueDialog.tab.main.code')}
        placeholder={words.text('issueDialog.tab.main.codePlaceholder')}
        value={taskFields.code}
        maxLength={CODE_LENGTH}
        // Two people offline could choose the same number.
        disabled={disabled || !isOnline}
        helperText={!isOnline && words.text('edit-task.noOfflineEdit.code')}
        onSave={saveCode}
      />
      <StructureElement items={taskFields.elementStructure} />
      <IssueTextField
        label={fieldWords.text('issueDialog.tab.main.name')}
        placeholder={fieldWords.text('issueDialog.tab.main.namePlaceholder')}
        value={taskFields.title}
        maxLength={TITLE_LENGTH}
        disabled={disabled}
        onSave={save('title')}
      />
      <IssueTextField
        label={fieldWords.text('issueDialog.tab.main.desc')}
        placeholder={fieldWords.text('issueDialog.tab.main.descPlaceholder')}
        value={taskFields.description}
        maxLength={TEXT_LENGTH}
        disabled={disabled}
        onSave={save('description')}
      />
      <IssueTextField
        label={words.text('issueDialog.tab.main.location')}
        placeholder={words.text('issueDialog.tab.main.locationPlaceholder')}
        value={taskFields.location}
        maxLength={TEXT_LENGTH}
        disabled={disabled}
        onSave={save('location')}
      />
      <IssueTextField
        label={words.text('issueDialog.tab.main.proposal')}
        placeholder={words.text('issueDialog.tab.main.proposalPlaceholder')}
        value={taskFields.proposal}
        maxLength={TEXT_LENGTH}
        minRows={5}
        disabled={disabled}
        onSave={save('proposal')}
      />
    </>
  );
});
