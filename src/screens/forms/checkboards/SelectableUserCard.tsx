import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import { useTexts } from '~/i18n/useTexts';
import { CloseWithBorderIcon } from '~/components/icons/icons';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { CustomLabel } from '~/components/lists/items/CustomLabel';
import { IconButton } from '~/components/lists/items/IconButton';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';
import { TwoLines } from '~/components/lists/items/TwoLines';

interface Props {
  user: { name: string; avatar?: string; organization?: string } | null;
  label: string;
  className?: string;
  disabled?: boolean;
  onClick?: () => void;
  showClearButton?: boolean;
  onClear?: () => void;
}

/** A field whose value is one user, or the invitation to choose one. */
export function SelectableUserCard({
  user,
  label,
  className,
  disabled = false,
  onClick,
  showClearButton = false,
  onClear,
}: Props) {
  const text = useTexts();
  return (
    <Box className={className}>
      <CustomLabel label={label} />
      <OutlinedCard sx={{ display: 'flex', gap: 1, alignItems: 'center', p: 0, pr: 1 }}>
        <ButtonBase
          component={onClick ? 'button' : 'div'}
          disabled={disabled || !onClick}
          onClick={onClick}
          sx={{ flex: 1, gap: 2, minWidth: 0, p: 1.5, textAlign: 'left' }}
        >
          <UserAvatar name={user?.name} avatar={user?.avatar} isNameBeside />
          <TwoLines
            title={user?.name ?? text('common.selectUserPlaceholder')}
            description={user?.organization}
            texts={{ noWrap: true, color: user && !disabled ? undefined : 'textSecondary' }}
          />
        </ButtonBase>
        {!disabled && showClearButton && user && (
          <IconButton aria-label={text('common:common.reset')} onClick={onClear}>
            <CloseWithBorderIcon />
          </IconButton>
        )}
      </OutlinedCard>
    </Box>
  );
}
