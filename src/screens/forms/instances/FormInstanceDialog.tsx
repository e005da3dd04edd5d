import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import { FormEditDialog } from './FormEditDialog';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceMainTab } from './FormInstanceMainTab';

export const FormInstanceDialog = observer(({ presenter }: { presenter: FormInstanceDialogPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  const { item: formInstance, form } = presenter;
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
          found={presenter.found}
          formRef={customForm}
          onChange={presenter.onChangeData}
          onSubmit={() => void presenter.onClickSaveChanges()}
          onClose={onClose}
        />
      ),
    },
  ];

  return (
    <FormEditDialog presenter={presenter} tabs={tabs} formRef={customForm} infoTitle={form?.title} onClose={onClose} />
  );
});
