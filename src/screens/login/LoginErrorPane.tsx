import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** Single sign-on has refused the user. */
export const LoginErrorPane = observer(({ model, translate }: PaneProps) => (
  <LoginPaneLayout
    title={translate('login.loginError')}
    logoUrl={model.logoUrl}
    buttonLabel={translate('login.tryLoginButton')}
    onSubmit={() => model.tryLogin()}
    isMessage
  >
    <Typography>{model.errorCode && translate(`login.loginErrorMessages.${model.errorCode}`)}</Typography>
  </LoginPaneLayout>
));
