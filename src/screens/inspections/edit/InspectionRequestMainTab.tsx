import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import { observer } from 'mobx-react-lite';
import { DialogTitleContent } from '~/components/dialogs/DialogTitleContent';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/SaveButton';
import type { TabProps } from '~/components/dialogs/TabProps';
import { Skeletons } from '~/components/icons/Skeletons';
import { CustomForm, type CustomFormProps } from '~/screens/forms/custom-form/CustomForm';
import type { InspectionRequestDialogPresenter } from './InspectionRequestDialogPresenter';
import { InspectionRequestStatusSelect } from './InspectionRequestStatusSelect';

interface Props extends TabProps, Pick<CustomFormProps, 'formRef'> {
  presenter: InspectionRequestDialogPresenter;
}

const ICON_PX = 40;

export const InspectionRequestMainTab = observer(
  ({
    presenter,
    formRef,
    onClose,
    isMobileScreen,
    isTabletScreen,
    isWideScreen,
    tabsMenuButton,
    defaultClassName,
  }: Props) => {
    const { item, form, status } = presenter;
    const isNarrow = isMobileScreen || isTabletScreen;
    return (
      <>
        <DialogTitleContent
          withBackIcon={isNarrow}
          onBack={onClose}
          withCloseIcon={!isNarrow}
          onClose={onClose}
          classes={{ dialogTitle: defaultClassName?.dialogTitle }}
          dialogTitleChildren={
            <>
              {isNarrow && tabsMenuButton}
              {isNarrow && !status && <Box sx={{ flex: 'none', width: ICON_PX, height: ICON_PX }} />}
              <InspectionRequestStatusSelect
                currentStatus={status}
                values={presenter.statusDictionaryValues}
                disabled={!presenter.canChangeStatus}
                isHideTitle={isNarrow}
                isWideScreen={isWideScreen}
                onChange={(id) => presenter.setInspectionRequestByField('status', id)}
              />
            </>
          }
        />
        <Divider className={defaultClassName?.dividerTitle} />
        <Box className={defaultClassName?.dialogContent} sx={{ p: isNarrow ? 2 : 3 }}>
          {item ? (
            <CustomForm
              formId={item.formId}
              formSchema={form}
              formData={item.data}
              formRef={formRef}
              onChange={presenter.onChangeData}
              onSubmit={() => void presenter.onClickSaveChanges()}
            >
              {/* Always there: the last field would jump if this came and went with the button. */}
              <Box sx={{ height: SAVE_BUTTON_RISE }} />
            </CustomForm>
          ) : (
            <Skeletons />
          )}
        </Box>
      </>
    );
  },
);
