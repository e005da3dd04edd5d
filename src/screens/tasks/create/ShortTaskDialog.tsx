import Stack from '@mui/material/Stack';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { Helper } from '~/kernel/Helper';
import { AttachmentUtils } from '~/entities/attachment/AttachmentUtils';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translate } from '~/i18n/translate';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { FileUploaderV2 } from '~/components/files/FileUploaderV2';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { DatePicker } from '~/components/pickers/DatePicker';
import { getScreenType } from '~/components/root/getScreenType';
import { IndentSize } from '~/components/theme/sizes/IndentSize';
import { CategorySelectField } from '../fields/CategorySelectField';
import { NormativeSelectField } from '../fields/NormativeSelectField';
import { AssignUserSelectField } from '../fields/TaskUserField';
import { TEXT_LENGTH, TITLE_LENGTH } from '../fields/textLengths';
import { words as fieldWords } from '../fields/words';
import { toMenuActions } from '../rows/toMenuActions';
import type { ShortTaskDialogPresenter } from './ShortTaskDialogPresenter';
import { words } from './words';

interface Props {
  presenter: ShortTaskDialogPresenter;
}

const MAX_FILES = 6;
/** Keeps the longer text in one line. */
const NARROW = { paddingInline: IndentSize.ExtraSmall };

const Fields = observer(({ presenter }: Props) => (
  // The dialog closes after the creation, and what was entered meanwhile would be lost.
  <Stack spacing={3} sx={{ py: 2 }} inert={presenter.isLoading}>
    <NormativeSelectField
      normative={presenter.normative?.maskedTitle || presenter.normative?.paragraph || ''}
      onChange={(ids) => void presenter.onSelectNormative(ids)}
      onDelete={() => presenter.onRemoveNormative()}
    />
    <TextField
      fullWidth
      multiline
      // A phone's keyboard would cover the other fields.
      autoFocus={!getScreenType().isMobileScreen}
      maxRows={3}
      label={fieldWords.text('issueDialog.tab.main.name')}
      placeholder={fieldWords.text('issueDialog.tab.main.namePlaceholder')}
      value={presenter.title}
      onChange={({ target }) => presenter.onChangeTitle(target.value.slice(0, TITLE_LENGTH))}
      slotProps={{ htmlInput: { maxLength: TITLE_LENGTH } }}
    />
    <TextField
      fullWidth
      multiline
      rows={3}
      label={fieldWords.text('issueDialog.tab.main.desc')}
      placeholder={fieldWords.text('issueDialog.tab.main.descPlaceholder')}
      value={presenter.description}
      onChange={({ target }) => presenter.onChangeDescription(target.value.slice(0, TEXT_LENGTH))}
      slotProps={{ htmlInput: { maxLength: TEXT_LENGTH } }}
    />
    <CategorySelectField
      categories={presenter.selectedCategories}
      onChange={(change) => void presenter.onChangeCategories(change)}
    />
    {presenter.canAssignUser && (
      <AssignUserSelectField
        users={presenter.users}
        selectedUsers={presenter.assignUser ? [presenter.assignUser] : []}
        projectId={presenter.projectId}
        onChange={(change) => presenter.onSelectUser(change([]))}
      />
    )}
    <DatePicker
      fullWidth
      canSaveEmpty
      label={words.text('edit-task.dueDate')}
      placeholder={words.text('edit-task.datePlaceholderShortTask')}
      value={presenter.dueDate}
      // With this the field itself tells what is wrong with a typed date.
      onError={() => presenter.onChangeDueDate(null, true)}
      onChange={(date) => presenter.onChangeDueDate(DateUtils.isValidDate(date) ? date : null)}
    />
    {presenter.canCreateAttachment && (
      <div role="group" aria-label={translate.getTranslate('attachments.title')}>
        <CustomLabel label={translate.getTranslate('attachments.title')} />
        <FileUploaderV2
          items={presenter.attachments}
          toActions={({ id }) => toMenuActions([{ kind: 'delete', run: () => presenter.dropAttachment(id) }])}
          fileMaxSize={AttachmentUtils.maxAttachmentSize}
          maxFilesAmount={MAX_FILES}
          canAddFile
          onAddFiles={(files) => presenter.addAttachments(files)}
          onTakePhoto={Helper.isNative ? () => presenter.onTakePhoto() : undefined}
        />
      </div>
    )}
  </Stack>
));

export const ShortTaskDialog = observer(({ presenter }: Props) => {
  const { isMobileScreen } = getScreenType();
  const onClose = useGuardedClose(presenter);
  const shared: Partial<DialogAction> = {
    disabled: presenter.isDisabledActions,
    ...(isMobileScreen ? { size: 'large', fullWidth: true, style: NARROW } : { size: 'medium' }),
  };
  const actions: DialogAction[] = [
    {
      ...shared,
      title: words.text('edit-task.createAndOpen'),
      buttonVariant: 'outlined',
      onClick: () => void presenter.onCreateAndOpenClick(),
    },
    {
      ...shared,
      title: words.text('edit-task.create'),
      buttonVariant: 'contained',
      color: 'primary',
      onClick: () => void presenter.onCreateClick(),
    },
  ];
  return (
    <UniversalDialog
      isOpen={presenter.isOpen}
      isWideScreen={!isMobileScreen}
      title={words.text('edit-task.creation')}
      actions={actions}
      onClose={onClose}
    >
      <Fields key={presenter.showing} presenter={presenter} />
    </UniversalDialog>
  );
});
