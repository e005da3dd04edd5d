import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { getScreenType } from '~/components/root/getScreenType';
import { DocumentFormFields } from './DocumentFormFields';
import type { ReportCreatorViewModel } from './ReportCreatorViewModel';
import { ReportTypeList } from './ReportTypeList';

export const ReportCreatorDialog = observer(({ viewModel }: { viewModel: ReportCreatorViewModel }) => {
  const text = useTexts();
  const { isWideScreen } = getScreenType();
  const { isOpen, title, showBackButton, showFormData, reportFormData, hasChanges } = viewModel;
  const form = { isOpen, hasChanges, isButtonLoading: false };
  const close = useGuardedClose({ ...form, onClose: () => viewModel.close() });
  // The next template begins with a new form.
  const goBack = useGuardedClose({ ...form, onClose: viewModel.onBackClick });
  const shared: Partial<DialogAction> = isWideScreen ? { size: 'medium' } : { size: 'large', fullWidth: true };
  const actions: DialogAction[] = [
    { ...shared, title: text('common.cancel'), buttonVariant: 'outlined', onClick: close },
    {
      ...shared,
      title: text('common.apply'),
      buttonVariant: 'contained',
      color: 'primary',
      disabled: viewModel.isDisabledApplyButton,
      onClick: viewModel.onApplyButtonClick,
    },
  ];
  return (
    <UniversalDialog
      isOpen={isOpen}
      isWideScreen={isWideScreen}
      title={title}
      withBackIcon={showBackButton}
      onBack={goBack}
      onClose={close}
      actions={showFormData ? actions : []}
    >
      {showFormData ? (
        <DocumentFormFields data={reportFormData} isMobile={!isWideScreen} onChangeField={viewModel.onChangeField} />
      ) : (
        <ReportTypeList
          selection={viewModel.selection}
          chosenTemplate={viewModel.chosenTemplate}
          onSelectReportTemplate={(template) => void viewModel.onSelectReportTemplate(template)}
        />
      )}
    </UniversalDialog>
  );
});
