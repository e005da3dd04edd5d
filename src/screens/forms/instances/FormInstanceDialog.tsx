import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import { ConfirmDialog } from '~/components/dialogs/ConfirmDialog';
import type { DialogTab } from '~/components/dialogs/DialogTab';
import { DialogWithSaveButton } from '~/components/dialogs/DialogWithSaveButton';
import { InformationTab } from '~/components/dialogs/InformationTab';
import { getScreenType } from '~/components/root/getScreenType';
import { useCloseWithPage } from '~/components/root/useCloseWithPage';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceMainTab } from './FormInstanceMainTab';

export const FormInstanceDialog = observer(({ presenter }: { presenter: FormInstanceDialogPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const customForm = useRef<CustomFormHandle>(null);
  /** The user has closed the form during a save. */
  const isWaiting = useRef(false);
  const { formInstance, form, owner, hasChanges } = presenter;

  async function close(): Promise<void> {
    // The changes that are being saved are not lost. Who presses again does not want to wait.
    if (presenter.isButtonLoading && !isWaiting.current) {
      isWaiting.current = true;
      await presenter.saving;
      if (!isWaiting.current || !presenter.isOpen) return;
    }
    isWaiting.current = false;
    if (presenter.hasChanges) {
      try {
        await ConfirmDialog(text('common:common.confirmCloseWithChanges'), undefined, {
          confirmLabel: text('common:common.reset'),
          cancelLabel: text('common:common.cancel'),
          confirmUiTestId: 'resetButton',
          cancelUiTestId: 'cancelButton',
          titleVariant: screen.isWideScreen ? 'body1' : 'body2',
        });
      } catch {
        return;
      }
    }
    presenter.onClose();
  }
  const onClose = () => void close();
  // Later, since the question would be withdrawn by the same change of the address.
  useCloseWithPage(presenter.isOpen, () => void setTimeout(onClose));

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
