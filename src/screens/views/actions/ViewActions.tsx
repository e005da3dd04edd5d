/*
 * Renders a floating toolbar with two labelled buttons and passes their clicks to the parent. It
 * keeps no state: the checkbox icon follows isCheckedSelectAll, so it changes when the parent
 * passes a new value after onClickCheckbox.
 */
import Paper from '@mui/material/Paper';
import { useTexts } from '~/i18n/useTexts';
import { CheckedOffIcon, CheckedOnIcon, CommandIcon } from '~/components/icons/icons';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { ViewActionItem } from './ViewActionItem';

interface Props {
  isCheckedSelectAll: boolean;
  onClickCheckbox: () => void;
  onClickActions: () => void;
}

/**
 * The bar is as wide as its buttons need, but no wider than its container, and the auto margins
 * centre it. The safe area is added to the 16px so that the bar clears the home indicator of a
 * phone.
 */
const BAR = {
  // Stays at the bottom of the scrolling view, however long its list is.
  position: 'sticky',
  bottom: 'calc(16px + env(safe-area-inset-bottom))',
  zIndex: Z_INDEX_CONST.STICKY,
  display: 'flex',
  gap: 1,
  width: 'max-content',
  maxWidth: '100%',
  mx: 'auto',
  mt: 2,
  px: 1,
  py: 0.5,
  borderRadius: CORNER_RADIUS.MEDIUM,
} as const;

/** The bar that a view shows while its items are being selected. */
export function ViewActions({ isCheckedSelectAll, onClickCheckbox, onClickActions }: Props) {
  const text = useTexts();
  return (
    <Paper elevation={8} role="toolbar" aria-label={text('common.actions')} className="bottom-bar" sx={BAR}>
      <ViewActionItem
        title={text('common.selectAll')}
        hotKey="Ctrl + A"
        startIcon={isCheckedSelectAll ? <CheckedOnIcon /> : <CheckedOffIcon />}
        onClick={onClickCheckbox}
      />
      <ViewActionItem
        title={text('common.actions')}
        hotKey="Ctrl + K"
        startIcon={<CommandIcon />}
        onClick={onClickActions}
      />
    </Paper>
  );
}
