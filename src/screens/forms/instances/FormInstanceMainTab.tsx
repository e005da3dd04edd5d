import Box from '@mui/material/Box';
import { useTexts } from '~/i18n/useTexts';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/parts/SaveButton';
import { TabFrame } from '~/components/dialogs/parts/TabFrame';
import type { TabProps } from '~/components/dialogs/parts/TabProps';
import { CustomForm, type CustomFormProps } from '../custom-form/CustomForm';
import type { ShownForm } from '../custom-form/ShownForm';

interface Props extends TabProps, Pick<CustomFormProps, 'found' | 'formRef' | 'onChange' | 'onSubmit'> {
  formInstance?: FormInstance;
  form?: ShownForm;
  /** Shown in place of the form's title. */
  title?: string;
}

export function FormInstanceMainTab({
  formInstance,
  form,
  title = form?.title,
  found,
  formRef,
  onChange,
  onSubmit,
  ...tab
}: Props) {
  const text = useTexts();
  if (!formInstance) return null;
  return (
    <TabFrame {...tab} title={title || text('common:common.tabs.main')}>
      <CustomForm
        formId={formInstance.formId}
        formSchema={form}
        formData={formInstance.data}
        found={found}
        formRef={formRef}
        onChange={onChange}
        onSubmit={onSubmit}
      >
        {/* Always there: the last field would jump if this came and went with the button. */}
        <Box sx={{ height: SAVE_BUTTON_RISE }} />
      </CustomForm>
    </TabFrame>
  );
}
