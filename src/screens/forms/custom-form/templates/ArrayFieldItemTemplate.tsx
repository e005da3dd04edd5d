import Box from '@mui/material/Box';
import type { ArrayFieldItemTemplateProps } from '@rjsf/utils';
import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon } from '~/components/icons/icons';
import { IconButton } from '~/components/lists/items/IconButton';

export function ArrayFieldItemTemplate({ children, buttonsProps, disabled, readonly }: ArrayFieldItemTemplateProps) {
  const t = useTexts();
  return (
    <Box sx={{ display: 'grid', gridTemplateColumns: 'minmax(0, 1fr) auto', gap: 1, alignItems: 'start' }}>
      {children}
      {buttonsProps.hasRemove && (
        <IconButton
          aria-label={`${t('common.delete')}: ${buttonsProps.index + 1}`}
          disabled={disabled || readonly}
          onClick={buttonsProps.onRemoveItem}
          style={{ marginTop: 8 }}
        >
          <DeleteIcon />
        </IconButton>
      )}
    </Box>
  );
}
