import Button from '@mui/material/Button';
import { Dialog } from '~/components/root/Dialog';
import DialogActions from '@mui/material/DialogActions';
import DialogContent from '@mui/material/DialogContent';
import TextField from '@mui/material/TextField';
import { useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';

interface Props {
  isOpen: boolean;
  /** Receives an empty text if the user has changed his mind. */
  onEnter: (text: string) => void;
}

/** Asks for a text that the user wants to write on a drawing. */
export function CafmTextDialog({ isOpen, onEnter }: Props) {
  const t = useTexts();
  const input = useRef<HTMLInputElement>(null);
  const close = useGuardedClose({
    isOpen,
    isButtonLoading: false,
    get hasChanges() {
      return Boolean(input.current?.value);
    },
    onClose: () => onEnter(''),
  });
  const name = t('common:cafm.actions.text');
  return (
    <Dialog open={isOpen} onClose={close} fullWidth maxWidth="xs" aria-label={name}>
      <form
        onSubmit={(event) => {
          event.preventDefault();
          // The form with the drawing is an ancestor for React.
          event.stopPropagation();
          onEnter(input.current!.value);
        }}
      >
        <DialogContent sx={{ pt: 3 }}>
          {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog has no other purpose */}
          <TextField autoFocus fullWidth label={name} inputRef={input} />
        </DialogContent>
        <DialogActions sx={{ px: 3, pb: 2 }}>
          <Button onClick={close}>{t('common:common.cancel')}</Button>
          <Button type="submit" variant="contained" color="primary">
            {t('common:common.ready')}
          </Button>
        </DialogActions>
      </form>
    </Dialog>
  );
}
