import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import { useTexts } from '~/i18n/useTexts';
import { CloseIcon } from '~/components/icons/icons';
import { TwoLines } from '~/components/lists/items/TwoLines';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { ViewItem } from '../display/ViewItem';

interface Props {
  /** As the form has stored it. */
  link: ViewItem;
  disabled: boolean;
  /** Left out if the form cannot be changed. */
  onRemove?: (id: string) => void;
}

/** Looks like the list of the links that are there. */
const CARD = {
  display: 'flex',
  alignItems: 'center',
  minHeight: 48,
  py: 0.5,
  pl: 2,
  pr: 1,
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.MEDIUM,
  bgcolor: 'background.paper',
};

/** Stands in for a linked item that its view does not return: it is gone, or this user may not see it. */
export function MissingLink({ link: { id, title }, disabled, onRemove }: Props) {
  const text = useTexts();
  return (
    <Box data-ui-test="missingLink" sx={CARD}>
      <TwoLines title={title && typeof title === 'string' ? title : '—'} texts={{ color: 'textSecondary' }} />
      {onRemove && (
        <IconButton aria-label={text('common:common.delete')} disabled={disabled} onClick={() => onRemove(id)}>
          <CloseIcon />
        </IconButton>
      )}
    </Box>
  );
}
