import ArrowForward from '@mui/icons-material/ArrowForward';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { LoginTextField } from './LoginTextField';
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
      <LoginTextField
        id="organisation"
        autoComplete="url"
        label={translate('login.subnet.orgAddress')}
        placeholder={translate('login.subnetPlaceholder')}
        hint={translate('login.subnet.hint')}
        value={model.orgUrl}
        error={isEmpty}
        onChange={(event) => {
          mark(false);
          model.onChangeOrgUrl(event);
        }}
        slotProps={{ input: { inputMode: 'url', autoCapitalize: 'none', spellCheck: false } }}
      />
    </LoginPaneLayout>
  );
});
