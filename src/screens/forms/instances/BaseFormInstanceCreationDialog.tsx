import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import CircularProgress from '@mui/material/CircularProgress';
import { Dialog } from '~/components/root/Dialog';
import Divider from '@mui/material/Divider';
import { useTexts } from '~/i18n/useTexts';
import { BackAppBar } from '~/components/dialogs/parts/BackAppBar';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { CustomForm, type CustomFormProps } from '../custom-form/CustomForm';
import type { ShownForm } from '../custom-form/ShownForm';

export interface FormCreationDialogProps extends Pick<CustomFormProps, 'formData' | 'onChange'> {
  isOpen: boolean;
  title: string;
  /** Nothing is drawn for the form until it is there. */
  form?: ShownForm;
  isShowSaveButton: boolean;
  isSaving: boolean;
  /** Called once the form has found its data valid. */
  onSave: () => void;
  onClose: () => void;
  setIsShowSaveButton: (isShown: boolean) => void;
}

const FORM_WIDTH_PX = 600;
/** The same space at the right of the title keeps it in the middle. */
const BACK_BUTTON_WIDTH_PX = 32;

/** The full-screen dialog in which the user fills in a new form. */
export function BaseFormInstanceCreationDialog({
  isOpen,
  title,
  form,
  formData,
  isShowSaveButton,
  isSaving,
  onSave,
  onClose,
  onChange,
  setIsShowSaveButton,
}: FormCreationDialogProps) {
  const text = useTexts();
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      fullScreen
      // The dialogs of the form's fields open over this one and need the focus.
      disableEnforceFocus
      slotProps={{ paper: { 'aria-label': title, sx: { backgroundColor: 'background.default' } } }}
    >
      <Box sx={{ position: 'sticky', zIndex: Z_INDEX_CONST.STICKY, top: 0 }}>
        <BackAppBar color="default" title={title} onBackClick={onClose}>
          <Box sx={{ width: BACK_BUTTON_WIDTH_PX }} />
        </BackAppBar>
        <Divider />
      </Box>
      <Box sx={{ width: '100%', maxWidth: FORM_WIDTH_PX, mx: 'auto', p: 2 }}>
        {form && (
          <CustomForm
            formId={form.id}
            formSchema={form}
            formData={formData}
            onChange={onChange}
            onSubmit={() => onSave()}
            onLoad={() => setIsShowSaveButton(true)}
          >
            {isShowSaveButton ? (
              <Button
                type="submit"
                variant="contained"
                color="primary"
                size="large"
                fullWidth
                data-ui-test="applyCreateButton"
                aria-label={text('common:common.save')}
                aria-busy={isSaving}
                // A notice at the lower edge must not cover it.
                sx={{ mt: 3, mb: 12 }}
              >
                {isSaving ? <CircularProgress size={24} color="inherit" /> : text('common:common.save')}
              </Button>
            ) : undefined}
          </CustomForm>
        )}
      </Box>
    </Dialog>
  );
}
