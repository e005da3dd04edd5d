import Box from '@mui/material/Box';
import { Dialog } from '~/components/root/Dialog';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { mergeById } from '~/kernel/values/objects/mergeById';
import { useTexts } from '~/i18n/useTexts';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { DialogTitleContent } from '~/components/dialogs/parts/DialogTitleContent';
import { ArrowBackIcon } from '~/components/icons/icons';
import { Cafm } from '../cafm/Cafm';
import type { CafmMark } from '../cafm/CafmFormData';
import { SlidingButton } from '../cafm/SlidingButton';

interface ContentProps {
  /** The folder of the converted drawing. */
  url: string;
  shapes: readonly CafmMark[];
  readonly: boolean;
  isWideScreen: boolean;
  /** Receives the marks when the user is ready with them. */
  onChange: (marks: readonly CafmMark[]) => void;
}

interface EditProps {
  setHasChanges: (hasChanges: boolean) => void;
}

interface Props extends ContentProps {
  open: boolean;
  title: string;
  onClose: () => void;
}

/** In the middle of the dialog, although a button stands only before it. */
const TITLE = { flex: 1, pr: 5, textAlign: 'center' } as const;

/** Mounted with each opening. Lays what the user changes over the given marks. */
function Content({ url, shapes, readonly, isWideScreen, onChange, setHasChanges }: ContentProps & EditProps) {
  const t = useTexts();
  const [edit, setEdit] = useState<Record<'base' | 'marks', readonly CafmMark[]>>();
  const { base, marks } = edit ?? { base: shapes, marks: shapes };
  // A mark that the user has drawn and deleted again is no change.
  const change = (drawn: readonly CafmMark[]) => setEdit(equal(drawn, base) ? undefined : { base, marks: drawn });
  const hasChanges = !equal(marks, shapes);
  useEffect(() => {
    setHasChanges(hasChanges);
    return () => setHasChanges(false);
  }, [hasChanges, setHasChanges]);
  return (
    <Box sx={{ position: 'relative', flex: 1, overflow: 'hidden' }}>
      <Cafm url={url} shapes={marks} showActions={!readonly} isWideScreen={isWideScreen} onChange={change} />
      <SlidingButton
        isShown={hasChanges}
        title={t('common:common.ready')}
        onClick={() => onChange(mergeById(base, shapes, marks) as CafmMark[])}
      />
    </Box>
  );
}

/** A drawing over the whole screen, on which the user marks a place. */
export function CafmDialog({ open, title, onClose, ...content }: Props) {
  const [hasChanges, setHasChanges] = useState(false);
  const close = useGuardedClose({ isOpen: open, isButtonLoading: false, hasChanges, onClose });
  return (
    <Dialog fullScreen open={open} onClose={close} aria-label={title}>
      <DialogTitleContent
        withBackIcon
        backIcon={<ArrowBackIcon />}
        dialogTitleChildren={
          <Typography variant="subtitle2" component="h2" noWrap sx={TITLE}>
            {title}
          </Typography>
        }
        onBack={close}
      />
      <Divider />
      <Content {...content} setHasChanges={setHasChanges} />
    </Dialog>
  );
}
