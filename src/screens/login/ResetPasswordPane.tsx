import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { LOGIN_TEXT_FIELD_PROPS } from './LOGIN_TEXT_FIELD_PROPS';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** The new password of a mailed link. */
export const ResetPasswordPane = observer(({ model, translate }: PaneProps) => (
  <LoginPaneLayout
    title={translate('login.resetPassword')}
    logoUrl={model.logoUrl}
    buttonLabel={translate('login.setButton')}
    onSubmit={() => void model.setNewPassword()}
  >
    <TextField
      {...LOGIN_TEXT_FIELD_PROPS}
      id="new-password"
      name="new-password"
      type="password"
      autoComplete="new-password"
      label={translate('login.passwordLabel')}
      placeholder={translate('login.passwordPlaceholder')}
      helperText={translate('login.resetHint')}
      value={model.userCredentials.password}
      onChange={model.onChangePasswordField}
    />
  </LoginPaneLayout>
));
