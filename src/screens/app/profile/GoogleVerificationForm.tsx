import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Collapse from '@mui/material/Collapse';
import Stack from '@mui/material/Stack';
import TextField from '@mui/material/TextField';
import { observer } from 'mobx-react-lite';
import { type ReactNode, type SubmitEvent, useEffect, useMemo, useRef, useState } from 'react';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { openLink } from '~/kernel/device/outside/openLink';
import { debounce } from '~/kernel/values/debounce';
import { translate } from '~/i18n/translate';
import { UserAuthenticatorType } from '~/entities/user/UserAuthenticatorType';
import { CopyIcon, RefreshIcon } from '~/components/icons/icons';
import { FieldButton } from '~/components/pickers/FieldButton';
import type { TFAPresenter } from './TFAPresenter';
import { words } from './words';

/** Each new key makes the former one useless, so a burst of clicks brings one. */
const NEW_KEY_DELAY_MS = 1000;
const QR_PX = 200;

const text = (key: string) => translate.getTranslate(`user.twoFactAuthentication.${key}`);

const Step = ({ title, children }: { title: string; children: ReactNode }) => (
  <Stack component="section" sx={{ gap: 1, alignItems: 'flex-start' }}>
    <Box component="h3" sx={{ m: 0, typography: 'body1' }}>
      {title}
    </Box>
    {children}
  </Stack>
);

const StoreButton = ({ title, address }: { title: string; address?: string }) =>
  address ? (
    <Button variant="outlined" color="primary" onClick={() => openLink(address)}>
      {title}
    </Button>
  ) : null;

function KeyField({ secret, onRenew }: { secret: string; onRenew: () => void }) {
  const input = useRef<HTMLInputElement>(null);
  const copy = () => {
    // Shows what is copied, and lets the user copy it by hand where the page may not.
    input.current?.select();
    navigator.clipboard?.writeText(secret).catch((failure: unknown) => {
      CommonLogger.warn('the key could not be copied', failure);
    });
  };
  return (
    <TextField
      fullWidth
      label={words.text('secondFactor.key')}
      value={secret}
      inputRef={input}
      slotProps={{
        input: {
          readOnly: true,
          endAdornment: (
            <>
              <FieldButton aria-haspopup={undefined} aria-label={words.text('secondFactor.newKey')} onClick={onRenew}>
                <RefreshIcon />
              </FieldButton>
              <FieldButton aria-haspopup={undefined} aria-label={words.text('secondFactor.copyKey')} onClick={copy}>
                <CopyIcon />
              </FieldButton>
            </>
          ),
        },
      }}
    />
  );
}

/** The steps that set up an authenticator app. */
export const GoogleVerificationForm = observer(({ presenter }: { presenter: TFAPresenter }) => {
  const { authenticatorParams, authenticatorType, showSteps } = presenter;
  const { secret, qr } = authenticatorParams;
  const [code, setCode] = useState('');
  const isOpen = authenticatorType === UserAuthenticatorType.GOOGLE && secret !== '' && showSteps;

  const renew = useMemo(() => {
    return debounce(() => {
      setCode('');
      void presenter.updateAuthenticatorParams();
    }, NEW_KEY_DELAY_MS);
  }, [presenter]);
  useEffect(() => () => renew.stop(), [renew]);

  /** The emptied field also makes a second click do nothing. */
  const finish = (event: SubmitEvent) => {
    event.preventDefault();
    setCode('');
    void presenter.checkVerificationKeyValidation(code);
  };

  return (
    <Collapse in={isOpen} className="wide-field" unmountOnExit>
      {isOpen && (
        <Stack component="form" noValidate onSubmit={finish} sx={{ gap: 3, maxWidth: 480, pt: 1 }}>
          <Step title={text('firstGoogleStep')}>
            <Stack direction="row" sx={{ gap: 1 }}>
              <StoreButton title="App Store" address={presenter.iosUrl} />
              <StoreButton title="Google Play" address={presenter.androidUrl} />
            </Stack>
          </Step>
          <Step title={text('secondGoogleStep')}>
            <img src={qr} alt="QRCode" width={QR_PX} height={QR_PX} />
            <KeyField secret={secret} onRenew={renew} />
          </Step>
          <Step title={text('thirdGoogleStep')}>
            <TextField
              fullWidth
              label={text('googleAuthenticationCodeLabel')}
              value={code}
              onChange={({ target }) => setCode(target.value)}
              slotProps={{ htmlInput: { inputMode: 'numeric', autoComplete: 'one-time-code' } }}
            />
            <Button type="submit" variant="contained" color="primary" size="large">
              {text('saveBtn')}
            </Button>
          </Step>
        </Stack>
      )}
    </Collapse>
  );
});
