import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '~/screens/forms/custom-form/CustomForm';
import { FormEditDialog } from '~/screens/forms/instances/FormEditDialog';
import { words } from '../words';
import type { InspectionRequestDialogPresenter } from './InspectionRequestDialogPresenter';
import { InspectionRequestMainTab } from './InspectionRequestMainTab';
import { ParticipantsTab } from './ParticipantsTab';

export const InspectionRequestDialog = observer(({ presenter }: { presenter: InspectionRequestDialogPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  const onClose = useGuardedClose(presenter, words.text('inspectionRequestDialog.confirmCloseWithChanges'));

  const tabs: DialogTab[] = [
    {
      id: 'main',
      label: text('common:common.tabs.main'),
      uiTestId: 'mainTabButton',
      renderElement: (
        <InspectionRequestMainTab {...screen} presenter={presenter} formRef={customForm} onClose={onClose} />
      ),
    },
    {
      id: 'participants',
      label: text('common:common.tabs.participants'),
      uiTestId: 'participantsTabButton',
      renderElement: (
        <ParticipantsTab
          {...screen}
          participants={presenter.participants}
          hasChanges={presenter.hasChanges}
          onClose={onClose}
        />
      ),
    },
  ];

  return (
    <FormEditDialog
      presenter={presenter}
      tabs={tabs}
      formRef={customForm}
      infoTitle={words.text('inspectionRequestDialog.infoTitle')}
      onClose={onClose}
    />
  );
});
