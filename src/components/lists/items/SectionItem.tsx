import Checkbox from '@mui/material/Checkbox';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CheckedOffIcon, CheckedOnIcon } from '../../icons/icons';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';
import { RowWithControl } from './RowWithControl';
import { selectedRow } from '../selectedRow';
import type { Styled } from '../Styled';

interface Props extends Styled {
  id: string;
  sectionItemElement: ReactNode;
  checked?: boolean;
  isSelected?: boolean;
  isSmallSectionItem?: boolean;
  withCheckbox?: boolean;
  onClick?: (id: string, checked: boolean, isOnRow: boolean) => void;
}

const TICK = {
  p: 1,
  borderRadius: CORNER_RADIUS.SMALL,
  '&&:hover': { bgcolor: 'action.hover' },
  '&&.Mui-focusVisible': { bgcolor: 'action.focus' },
};

/** A row with a checkbox. For the keyboard and screen readers, the whole row is the checkbox. */
export const SectionItem = observer(
  ({
    id,
    sectionItemElement,
    checked = false,
    isSelected,
    isSmallSectionItem,
    withCheckbox = true,
    onClick,
    ...outer
  }: Props) => (
    <RowWithControl
      {...outer}
      {...(withCheckbox ? { role: 'checkbox', 'aria-checked': checked } : { 'aria-current': checked })}
      id={id}
      selected={isSelected}
      onClick={() => onClick?.(id, !checked, true)}
      sx={[{ py: isSmallSectionItem ? 1 : 2, minHeight: 44 }, checked && selectedRow]}
      control={
        withCheckbox && (
          <Checkbox
            aria-hidden
            tabIndex={-1}
            disableRipple
            checked={checked}
            icon={<CheckedOffIcon />}
            checkedIcon={<CheckedOnIcon />}
            onMouseDown={(event) => event.preventDefault()}
            onChange={() => onClick?.(id, !checked, false)}
            sx={TICK}
          />
        )
      }
    >
      {sectionItemElement}
    </RowWithControl>
  ),
);
