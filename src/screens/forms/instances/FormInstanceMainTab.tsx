import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { DialogTitleContent } from '~/components/dialogs/DialogTitleContent';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/SaveButton';
import type { TabProps } from '~/components/dialogs/TabProps';
import { CustomForm, type CustomFormProps } from '../custom-form/CustomForm';
import type { ShownForm } from '../custom-form/ShownForm';

interface Props extends TabProps, Pick<CustomFormProps, 'formRef' | 'onChange' | 'onSubmit'> {
  formInstance?: FormInstance;
  form?: ShownForm;
  /** Without it, the form's title. */
  title?: string;
}

export function FormInstanceMainTab({
  formInstance,
  form,
  title = form?.title,
  formRef,
  onChange,
  onSubmit,
  onClose,
  isMobileScreen,
  isTabletScreen,
  tabsMenuButton,
  defaultClassName,
}: Props) {
  const text = useTexts();
  if (!formInstance) return null;
  const isNarrow = isMobileScreen || isTabletScreen;
  return (
    <>
      <DialogTitleContent
        withBackIcon={isNarrow}
        onBack={onClose}
        withCloseIcon
        onClose={onClose}
        classes={{ dialogTitle: defaultClassName?.dialogTitle }}
        dialogTitleChildren={
          isNarrow ? (
            tabsMenuButton
          ) : (
            <Typography variant="h6" component="h2" noWrap>
              {title || text('common:common.tabs.main')}
            </Typography>
          )
        }
      />
      <Divider className={defaultClassName?.dividerTitle} />
      <Box className={defaultClassName?.dialogContent} sx={{ p: isNarrow ? 2 : 3 }}>
        <CustomForm
          formId={formInstance.formId}
          formSchema={form}
          formData={formInstance.data}
          formRef={formRef}
          onChange={onChange}
          onSubmit={onSubmit}
        >
          {/* Always there: the last field would jump if this came and went with the button. */}
          <Box sx={{ height: SAVE_BUTTON_RISE }} />
        </CustomForm>
      </Box>
    </>
  );
}
