import Button from '@mui/material/Button';
import { Popover } from '~/components/root/Popover';
import { useTexts } from '~/i18n/useTexts';
import { ValueText } from '../display/ValueText';
import type { CafmRenderItem } from './CafmViewPresenter';

interface Props {
  item: CafmRenderItem;
  anchorEl: HTMLElement;
  onOpen: (id: string) => void;
  onClose: () => void;
}

const CORNER = { vertical: 'top', horizontal: 'right' } as const;

/** What is known of the item whose pin was tapped. */
export function CafmViewItem({ item: { id, title, description }, anchorEl, onOpen, onClose }: Props) {
  const t = useTexts();
  return (
    <Popover
      open
      anchorEl={anchorEl}
      anchorOrigin={CORNER}
      transformOrigin={CORNER}
      onClose={onClose}
      slotProps={{
        paper: { 'data-ui-test': 'pinCard', sx: { width: 360, maxWidth: 'calc(100% - 32px)', p: 2 } } as object,
      }}
    >
      <ValueText text={title} variant="subtitle1" noWrap />
      {description && <ValueText text={description} variant="body2" color="textSecondary" />}
      <Button variant="contained" color="primary" onClick={() => onOpen(id)} sx={{ mt: 2 }}>
        {t('common:common.open')}
      </Button>
    </Popover>
  );
}
