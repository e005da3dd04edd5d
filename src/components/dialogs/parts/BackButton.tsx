import ArrowBack from '@mui/icons-material/ArrowBack';
import IconButton, { type IconButtonProps } from '@mui/material/IconButton';
import { useTexts } from '~/i18n/useTexts';
import { DISABLE_OPACITY } from '../../theme/DISABLE_OPACITY';

/** The negative margin aligns its icon with where the title would begin without a button. */
export function BackButton({ children = <ArrowBack />, ...props }: IconButtonProps) {
  const text = useTexts();
  return (
    <IconButton
      aria-label={text('common:common.backButton')}
      {...props}
      sx={{ ml: -1, '&.Mui-disabled': { color: 'text.secondary', opacity: DISABLE_OPACITY } }}
    >
      {children}
    </IconButton>
  );
}
