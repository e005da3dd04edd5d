import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import { InformationTab } from '~/components/dialogs/parts/InformationTab';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '~/screens/forms/custom-form/CustomForm';
import { words } from '../words';
import type { InspectionRequestDialogPresenter } from './InspectionRequestDialogPresenter';
import { InspectionRequestMainTab } from './InspectionRequestMainTab';
import { ParticipantsTab } from './ParticipantsTab';

export const InspectionRequestDialog = observer(({ presenter }: { presenter: InspectionRequestDialogPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  const onClose = useGuardedClose(presenter, words.text('inspectionRequestDialog.confirmCloseWithChanges'));
  const { item, owner, hasChanges } = presenter;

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
        <ParticipantsTab {...screen} participants={presenter.participants} hasChanges={hasChanges} onClose={onClose} />
      ),
    },
    {
      id: 'information',
      label: text('common:common.tabs.information'),
      uiTestId: 'informationTabButton',
      renderElement: (
        <InformationTab
          {...screen}
          title={words.text('inspectionRequestDialog.infoTitle')}
          data={[
            { title: text('common:common.owner'), value: owner?.name },
            { title: text('common:common.organization'), value: owner?.organization },
            { title: text('common:common.createDate'), value: DateUtils.getDateMonthAndYear(item?.createdDate) },
          ]}
          onClose={onClose}
        />
      ),
    },
  ];

  return (
    <DialogWithSaveButton
      isOpen={presenter.isOpen}
      tabs={tabs}
      hasChanges={hasChanges}
      isLoading={presenter.isButtonLoading}
      isChangesSaved={presenter.isChangesSaved}
      setIsChangesSaved={presenter.setIsChangesSaved}
      onClickSave={() => customForm.current?.submit()}
      onClose={onClose}
      dialogProps={{ id: item?.id }}
    />
  );
});
