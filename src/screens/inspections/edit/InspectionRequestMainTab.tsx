import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/parts/SaveButton';
import { TabFrame } from '~/components/dialogs/parts/TabFrame';
import type { TabProps } from '~/components/dialogs/parts/TabProps';
import { Skeletons } from '~/components/icons/Skeletons';
import { CustomForm, type CustomFormProps } from '~/screens/forms/custom-form/CustomForm';
import type { InspectionRequestDialogPresenter } from './InspectionRequestDialogPresenter';
import { InspectionRequestStatusSelect } from './InspectionRequestStatusSelect';

interface Props extends TabProps, Pick<CustomFormProps, 'formRef'> {
  presenter: InspectionRequestDialogPresenter;
}

const ICON_PX = 40;

export const InspectionRequestMainTab = observer(({ presenter, formRef, ...tab }: Props) => {
  const { item, form, status } = presenter;
  const isNarrow = tab.isMobileScreen || tab.isTabletScreen;
  return (
    <TabFrame
      {...tab}
      title={
        <>
          {isNarrow && !status && <Box sx={{ flex: 'none', width: ICON_PX, height: ICON_PX }} />}
          <InspectionRequestStatusSelect
            currentStatus={status}
            values={presenter.statusDictionaryValues}
            disabled={!presenter.canChangeStatus}
            isHideTitle={isNarrow}
            isWideScreen={tab.isWideScreen}
            onChange={(id) => presenter.setInspectionRequestByField('status', id)}
          />
        </>
      }
    >
      {item ? (
        <CustomForm
          formId={item.formId}
          formSchema={form}
          formData={item.data}
          found={presenter.found}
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
    </TabFrame>
  );
});
