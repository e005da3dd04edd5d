import { observer } from 'mobx-react-lite';
import { Validate } from '~/kernel/dom/Validate';
import { LoginTextField } from './LoginTextField';
import type { PaneProps } from './PaneProps';

interface Props extends PaneProps {
  hint?: string;
  isWrong: boolean;
  onCheck: (isWrong: boolean) => void;
}

export const EmailField = observer(({ model, translate, hint, isWrong, onCheck }: Props) => (
  <LoginTextField
    id="email"
    autoComplete="username"
    label={translate('login.emailLabel')}
    placeholder={translate('login.emailPlaceholder')}
    value={model.userCredentials.email}
    error={isWrong}
    hint={isWrong ? translate('login.notValidEmail') : hint}
    onChange={(event) => {
      const value = event.target.value.trim();
      onCheck(value !== '' && !Validate.testEmail(value));
      model.onChangeEmailField(event);
    }}
    slotProps={{ input: { inputMode: 'email', autoCapitalize: 'none', spellCheck: false } }}
  />
));
