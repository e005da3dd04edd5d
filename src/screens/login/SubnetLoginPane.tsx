import ArrowForward from '@mui/icons-material/ArrowForward';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LOGIN_TEXT_FIELD_PROPS } from './LOGIN_TEXT_FIELD_PROPS';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** The address of the user's organisation. */
export const SubnetLoginPane = observer(({ model, translate }: PaneProps) => {
  const [isEmpty, mark] = useState(false);
  const submit = () => {
    mark(!model.orgUrl);
    model.subnetLogin();
  };
  return (
    <LoginPaneLayout
      title={translate('login.subnet.orgEnterTitle')}
      logoUrl={model.logoUrl}
      buttonLabel={translate('login.subnet.continue')}
      buttonIcon={<ArrowForward />}
      onSubmit={submit}
    >
      <TextField
        {...LOGIN_TEXT_FIELD_PROPS}
        id="organisation"
        name="organisation"
        autoComplete="url"
        label={translate('login.subnet.orgAddress')}
        placeholder={translate('login.subnetPlaceholder')}
        helperText={translate('login.subnet.hint')}
        value={model.orgUrl}
        error={isEmpty}
        onChange={(event) => {
          mark(false);
          model.onChangeOrgUrl(event);
        }}
        slotProps={{
          ...LOGIN_TEXT_FIELD_PROPS.slotProps,
          htmlInput: { inputMode: 'url', autoCapitalize: 'none', spellCheck: false },
        }}
      />
    </LoginPaneLayout>
  );
});
