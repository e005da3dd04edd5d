import FormControlLabel from '@mui/material/FormControlLabel';
import Radio from '@mui/material/Radio';
import RadioGroup from '@mui/material/RadioGroup';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { translate } from '~/i18n/translate';
import { UserAuthenticatorType } from '~/entities/user/UserAuthenticatorType';
import { GoogleVerificationForm } from './GoogleVerificationForm';
import type { TFAPresenter } from './TFAPresenter';

const text = (key: string) => translate.getTranslate(`user.twoFactAuthentication.${key}`);

/** The choice of the second factor, with the steps that set up an authenticator app. */
export const TwoFactorAuthenticatorForm = observer(({ presenter }: { presenter: TFAPresenter }) => {
  const titleId = useId();
  return (
    <section>
      <div className="n-top-content">
        <h2 id={titleId} className="n-note-title">
          {text('title')}
        </h2>
      </div>
      <div className="field-card">
        <RadioGroup
          row
          name="TwoFactorVerificationForm"
          aria-labelledby={titleId}
          className="wide-field"
          sx={{ gap: 1 }}
          value={presenter.authenticatorType}
          onChange={(_, type) => void presenter.setAuthenticatorType(type as UserAuthenticatorType)}
        >
          {Object.values(UserAuthenticatorType)
            .toReversed()
            .map((type) => (
              <FormControlLabel key={type} value={type} label={text(type)} control={<Radio />} />
            ))}
        </RadioGroup>
        <GoogleVerificationForm presenter={presenter} />
      </div>
    </section>
  );
});
