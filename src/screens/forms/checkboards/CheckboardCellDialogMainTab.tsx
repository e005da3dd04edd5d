import Box from '@mui/material/Box';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { SAVE_BUTTON_RISE } from '~/components/dialogs/parts/SaveButton';
import { TabFrame } from '~/components/dialogs/parts/TabFrame';
import type { TabProps } from '~/components/dialogs/parts/TabProps';
import { CustomForm, type CustomFormProps } from '../custom-form/CustomForm';
import { CHECKBOARD_CELL_ID } from './CHECKBOARD_CELL_ID';
import type { CheckboardCellPresenter } from './CheckboardCellPresenter';
import { StatusSlot } from './StatusSlot';

interface Props extends TabProps, Pick<CustomFormProps, 'formRef'> {
  presenter: CheckboardCellPresenter;
}

const ignore = () => {};

export const CheckboardCellDialogMainTab = observer(({ presenter, formRef, ...tab }: Props) => {
  const [slot, setSlot] = useState<HTMLElement | null>(null);
  const { headings, item, form } = presenter;
  return (
    <TabFrame {...tab} title={<Box id={CHECKBOARD_CELL_ID} ref={setSlot} sx={{ display: 'flex', minWidth: 0 }} />}>
      <TextField disabled label={headings.rowDictionaryName} value={headings.rowDictionaryValue?.name ?? ''} />
      <TextField disabled label={headings.columnDictionaryName} value={headings.columnDictionaryValue?.name ?? ''} />
      <StatusSlot value={slot}>
        <CustomForm
          formId={item?.formId}
          formSchema={form}
          formData={item?.data as Record<string, unknown>}
          formRef={formRef}
          onChange={presenter.onChangeData}
          onSubmit={ignore}
        >
          {/* Always there: the last field would jump if this came and went with the button. */}
          <Box sx={{ height: SAVE_BUTTON_RISE }} />
        </CustomForm>
      </StatusSlot>
    </TabFrame>
  );
});
