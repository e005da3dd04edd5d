import Close from '@mui/icons-material/Close';
import IconButton, { type IconButtonProps } from '@mui/material/IconButton';
import { useTexts } from '~/i18n/useTexts';
import { HintBelow } from './HintBelow';

interface Props extends IconButtonProps {
  hotKey?: string;
  hint?: string;
}

export function CloseButton({ hotKey, hint, children = <Close />, ...props }: Props) {
  const title = useTexts()('common:common.close');
  return (
    <HintBelow hint={{ title: hint ?? title, hotKey }}>
      <IconButton aria-label={title} {...props} sx={{ mr: -1 }}>
        {children}
      </IconButton>
    </HintBelow>
  );
}
