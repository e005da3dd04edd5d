import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import { InformationTab } from '~/components/dialogs/parts/InformationTab';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceMainTab } from './FormInstanceMainTab';

export const FormInstanceDialog = observer(({ presenter }: { presenter: FormInstanceDialogPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  const { item: formInstance, form, owner, hasChanges } = presenter;
  const onClose = useGuardedClose(presenter);

  const tabs: DialogTab[] = [
    {
      id: 'main',
      label: text('common:common.tabs.main'),
      renderElement: (
        <FormInstanceMainTab
          {...screen}
          formInstance={formInstance}
          form={form}
          formRef={customForm}
          onChange={presenter.onChangeData}
          onSubmit={() => void presenter.onClickSaveChanges()}
          onClose={onClose}
        />
      ),
    },
    {
      id: 'information',
      label: text('common:common.tabs.information'),
      uiTestId: 'informationTabButton',
      renderElement: (
        <InformationTab
          {...screen}
          title={form?.title}
          data={[
            { title: text('common:common.owner'), value: owner?.name },
            { title: text('common:common.organization'), value: owner?.organization },
            {
              title: text('common:common.createDate'),
              value: DateUtils.getDateMonthAndYear(formInstance?.createdDate),
            },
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
      dialogProps={{ id: formInstance?.id }}
    />
  );
});
