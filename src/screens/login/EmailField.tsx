import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { Validate } from '~/kernel/text/Validate';
import { LOGIN_TEXT_FIELD_PROPS } from './LOGIN_TEXT_FIELD_PROPS';
import type { PaneProps } from './PaneProps';

interface Props extends PaneProps {
  hint?: string;
  isWrong: boolean;
  onCheck: (isWrong: boolean) => void;
}

export const EmailField = observer(({ model, translate, hint, isWrong, onCheck }: Props) => (
  <TextField
    {...LOGIN_TEXT_FIELD_PROPS}
    id="email"
    name="email"
    autoComplete="username"
    label={translate('login.emailLabel')}
    placeholder={translate('login.emailPlaceholder')}
    value={model.userCredentials.email}
    error={isWrong}
    helperText={isWrong ? translate('login.notValidEmail') : hint}
    onChange={(event) => {
      const { value } = event.target;
      onCheck(value !== '' && !Validate.testEmail(value));
      model.onChangeEmailField(event);
    }}
    slotProps={{
      ...LOGIN_TEXT_FIELD_PROPS.slotProps,
      htmlInput: { inputMode: 'email', autoCapitalize: 'none', spellCheck: false },
    }}
  />
));
