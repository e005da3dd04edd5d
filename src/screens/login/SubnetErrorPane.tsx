import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** No organisation answers at this web address. */
export const SubnetErrorPane = observer(({ model, translate }: PaneProps) => (
  <LoginPaneLayout
    title={translate('login.subnetError')}
    logoUrl={model.logoUrl}
    buttonLabel={translate('login.contactSupportButton')}
    onSubmit={() => model.contactSupport()}
    isMessage
  >
    <Typography variant="body2">{translate('login.subnetErrorDesc')}</Typography>
  </LoginPaneLayout>
));
