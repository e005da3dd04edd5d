import ArrowForward from '@mui/icons-material/ArrowForward';
import Box from '@mui/material/Box';
import List from '@mui/material/List';
import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import ListItemText from '@mui/material/ListItemText';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { type EditedDialog, useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { Skeletons } from '~/components/icons/Skeletons';
import { getScreenType } from '~/components/root/getScreenType';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { CustomForm, type CustomFormHandle } from '~/screens/forms/custom-form/CustomForm';
import { CreateReportDialogPresenter } from './CreateReportDialogPresenter';

interface Props {
  isOpen: boolean;
  templates: readonly StrapiReportTemplate[];
  /** What the screen shows, for the server to choose by. */
  reportParams: object;
  onClose: () => void;
}

interface TemplateListProps {
  templates: readonly StrapiReportTemplate[];
  onChoose: (template: StrapiReportTemplate) => unknown;
}

const PLACEHOLDERS = 5;

const TemplateList = ({ templates, onChoose }: TemplateListProps) => (
  <List
    disablePadding
    sx={{ border: 1, borderColor: 'divider', borderRadius: CORNER_RADIUS.MEDIUM, bgcolor: 'background.paper' }}
  >
    {templates.map((template, index) => (
      <ListItem key={template.id} disablePadding divider={index < templates.length - 1}>
        <ListItemButton onClick={() => onChoose(template)}>
          <ListItemText primary={template.templateName} />
          <ArrowForward color="action" />
        </ListItemButton>
      </ListItem>
    ))}
  </List>
);

/**
 * Makes a document of a template: the user chooses one and fills in its form. Mount it only while it is open, so that
 * each opening begins with the list.
 */
export const CreateReportDialog = observer(({ isOpen, onClose, ...offered }: Props) => {
  const t = useTexts();
  /** What the template was chosen from. A link may lead to another view while its form is being filled in. */
  const [chosen, setChosen] = useState<typeof offered>();
  const { templates, reportParams } = chosen ?? offered;
  const [presenter] = useState(() => new CreateReportDialogPresenter());
  const formHandle = useRef<CustomFormHandle>(null);
  useEffect(() => () => presenter.end(), [presenter]);
  const { currentTemplate, form, formInstance, isGenerating } = presenter;
  const { isWideScreen } = getScreenType();
  const edited = (onClose: () => void): EditedDialog => ({
    isOpen,
    get hasChanges() {
      return presenter.hasChanges;
    },
    get isButtonLoading() {
      return presenter.isGenerating;
    },
    onClose,
  });
  const close = useGuardedClose(edited(onClose));
  const goBack = useGuardedClose(edited(() => void presenter.setCurrentTemplate(null)));
  const size = isWideScreen ? ({ size: 'medium' } as const) : ({ size: 'large', fullWidth: true } as const);
  const actions: DialogAction[] = [
    { title: t('common:common.cancel'), buttonVariant: 'outlined', onClick: goBack, ...size },
    {
      title: t('common:common.generate'),
      buttonVariant: 'contained',
      color: 'primary',
      disabled: isGenerating,
      onClick: () => formHandle.current?.submit(),
      ...size,
    },
  ];
  return (
    <UniversalDialog
      isOpen={isOpen}
      isWideScreen={isWideScreen}
      title={t(currentTemplate ? 'common:reportDialog.titleForm' : 'common:reportDialog.title')}
      withBackIcon={Boolean(currentTemplate)}
      onBack={goBack}
      onClose={close}
      // The pop-ups of the form's fields need the focus.
      dialogProps={{ disableEnforceFocus: true }}
      actions={currentTemplate ? actions : []}
    >
      <Box sx={{ py: 1 }}>
        {form && formInstance ? (
          <CustomForm
            formId={form.id}
            formSchema={form}
            formData={formInstance.data}
            formRef={formHandle}
            loader={<Skeletons quantity={PLACEHOLDERS} />}
            onChange={presenter.onChangeFormData}
            onSubmit={() => void presenter.onSubmitForm(reportParams, onClose)}
          />
        ) : (
          templates.length > 0 && (
            <TemplateList
              templates={templates}
              onChoose={(template) => {
                setChosen({ templates, reportParams });
                void presenter.setCurrentTemplate(template, reportParams);
              }}
            />
          )
        )}
      </Box>
    </UniversalDialog>
  );
});
