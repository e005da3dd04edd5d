import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Link from '@mui/material/Link';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DeviceOs } from '~/kernel/base/DeviceOs';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Validate } from '~/kernel/dom/Validate';
import { EmailField } from './EmailField';
import { LoginTextField } from './LoginTextField';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

function privacyPolicyLink(): string | undefined {
  const { url, ios = url } = AppConfig.privacyPolicy ?? {};
  return DeviceOs.os() === DeviceOs.TYPE_IOS ? ios : url;
}

function Conditions({ translate }: Pick<PaneProps, 'translate'>) {
  const link = privacyPolicyLink();
  if (!link) return null;
  return (
    <Typography variant="caption" color="textSecondary">
      {translate('login.conditions.firstPart')}{' '}
      <Link href={link} target="_blank" rel="noopener noreferrer">
        {translate('login.conditions.secondPart')}
      </Link>
    </Typography>
  );
}

/** E-mail and password. */
export const LoginFormPane = observer(({ model, translate }: PaneProps) => {
  const [isWrongEmail, markEmail] = useState(false);
  const [isEmptyPassword, markPassword] = useState(false);

  const submit = () => {
    const { email, password } = model.userCredentials;
    markEmail(!Validate.testEmail(email));
    markPassword(!password);
    void model.login();
  };

  return (
    <LoginPaneLayout
      title={translate('login.loginTitle')}
      logoUrl={model.logoUrl}
      buttonLabel={translate('login.loginButton')}
      onSubmit={submit}
      extra={<Conditions translate={translate} />}
    >
      <EmailField model={model} translate={translate} isWrong={isWrongEmail} onCheck={markEmail} />
      <Box>
        <LoginTextField
          id="password"
          type="password"
          autoComplete="current-password"
          label={translate('login.passwordLabel')}
          placeholder={translate('login.passwordPlaceholder')}
          value={model.userCredentials.password}
          error={isEmptyPassword}
          onChange={(event) => {
            markPassword(false);
            model.onChangePasswordField(event);
          }}
        />
        <Button size="small" color="primary" onClick={() => model.forgotPassword()} sx={{ mt: 1 }}>
          {translate('login.forgotButton')}
        </Button>
      </Box>
    </LoginPaneLayout>
  );
});
