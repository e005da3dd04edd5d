import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import { CheckboardCellDialogMainTab } from './CheckboardCellDialogMainTab';
import { CheckboardCellDialogParticipantsTab } from './CheckboardCellDialogParticipantsTab';
import type { CheckboardCellPresenter } from './CheckboardCellPresenter';
import { words } from './words';

export const CheckboardCellDialog = observer(({ presenter }: { presenter: CheckboardCellPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  const { rowDictionaryValue, columnDictionaryValue } = presenter.headings;
  const onClose = useGuardedClose(presenter, words.text('checkboard.confirmCloseWithChanges'));
  return (
    <DialogWithSaveButton
      isOpen={presenter.isOpen}
      label={`${rowDictionaryValue?.name ?? ''} ${columnDictionaryValue?.name ?? ''}`}
      tabs={[
        {
          id: 'main',
          label: text('common:common.tabs.main'),
          renderElement: (
            <CheckboardCellDialogMainTab {...screen} presenter={presenter} formRef={customForm} onClose={onClose} />
          ),
        },
        {
          id: 'participants',
          label: text('common:common.tabs.participants'),
          uiTestId: 'participantsTabButton',
          renderElement: <CheckboardCellDialogParticipantsTab {...screen} onClose={onClose} />,
        },
      ]}
      hasChanges={presenter.hasChanges}
      isLoading={presenter.isButtonLoading}
      isChangesSaved={presenter.isChangesSaved}
      setIsChangesSaved={presenter.setIsChangesSaved}
      onClickSave={() => {
        if (customForm.current?.validateTyped() ?? true) void presenter.onClickSaveChanges();
      }}
      onClose={onClose}
    />
  );
});
