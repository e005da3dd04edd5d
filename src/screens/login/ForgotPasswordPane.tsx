import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Validate } from '~/kernel/dom/Validate';
import { EmailField } from './EmailField';
import { LoginPaneLayout } from './LoginPaneLayout';
import type { PaneProps } from './PaneProps';

/** Asks for the mail with the link to a new password. */
export const ForgotPasswordPane = observer(({ model, translate }: PaneProps) => {
  const [isWrong, mark] = useState(false);
  const submit = () => {
    mark(!Validate.testEmail(model.userCredentials.email));
    void model.remindPassword();
  };
  return (
    <LoginPaneLayout
      title={translate('login.passwordRecovery')}
      logoUrl={model.logoUrl}
      buttonLabel={translate('login.send')}
      onSubmit={submit}
    >
      <EmailField
        model={model}
        translate={translate}
        hint={translate('login.forgotHint')}
        isWrong={isWrong}
        onCheck={mark}
      />
    </LoginPaneLayout>
  );
});
