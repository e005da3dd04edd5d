import { observer } from 'mobx-react-lite';
import { LoginTextField } from './LoginTextField';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** Sets a new password, after the user has followed a mailed link. */
export const ResetPasswordPane = observer(({ model, translate }: PaneProps) => (
  <LoginPaneLayout
    title={translate('login.resetPassword')}
    logoUrl={model.logoUrl}
    buttonLabel={translate('login.setButton')}
    onSubmit={() => void model.setNewPassword()}
  >
    <LoginTextField
      id="new-password"
      type="password"
      autoComplete="new-password"
      label={translate('login.passwordLabel')}
      placeholder={translate('login.passwordPlaceholder')}
      hint={translate('login.resetHint')}
      value={model.userCredentials.password}
      onChange={model.onChangePasswordField}
    />
  </LoginPaneLayout>
));
