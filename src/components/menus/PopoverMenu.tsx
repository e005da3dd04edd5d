import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import { type MouseEvent, type ReactNode, useRef, useState } from 'react';
import { DomUtils } from '~/kernel/dom/DomUtils';
import { useTexts } from '~/i18n/useTexts';
import { MoreIcon } from '../icons/icons';
import { ActionMenuList, type MenuAction } from './ActionMenuList';
import { AdaptiveMenu, type AdaptiveMenuProps } from './AdaptiveMenu';
import { DefaultProps } from './DefaultProps';

interface Props<Item> extends Partial<
  Pick<AdaptiveMenuProps, 'variant' | 'popperPlacement' | 'popoverProps' | 'drawerAnchor'>
> {
  options: readonly MenuAction<Item>[];
  /** Handed to each action. */
  item?: Item;
  buttonIcon?: ReactNode;
  disabled?: boolean;
  className?: string;
}

const ORIGINS = {
  anchorOrigin: { vertical: 'bottom', horizontal: 'left' },
  transformOrigin: { vertical: 'top', horizontal: 'center' },
} as const;

/** The button of a card or row that opens its actions. */
export function PopoverMenu<Item>({
  options,
  item,
  variant = 'popper',
  buttonIcon = <MoreIcon />,
  popperPlacement = 'bottom-end',
  popoverProps,
  drawerAnchor,
  disabled = false,
  className,
}: Props<Item>) {
  const label = useTexts()('common:common.moreActions');
  const buttonRef = useRef<HTMLDivElement>(null);
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const [isOpened, setIsOpened] = useState(false);
  // Visibility is measured only when opened: a list has one of these menus in every row.
  const isOpen = isOpened && DomUtils.isVisible(anchor);
  const close = () => setIsOpened(false);
  const toggle = (event: MouseEvent) => {
    event.stopPropagation();
    setAnchor(buttonRef.current);
    setIsOpened(!isOpen);
  };

  return (
    <Box ref={buttonRef} className={className} sx={{ display: 'inline-flex' }}>
      <IconButton
        {...DefaultProps.disableRippleProps}
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        disabled={disabled}
        onClick={toggle}
      >
        {buttonIcon}
      </IconButton>
      {anchor && (
        <AdaptiveMenu
          variant={variant}
          isOpen={isOpen}
          onClose={close}
          label={label}
          anchorEl={anchor}
          popperPlacement={popperPlacement}
          popoverProps={{ ...ORIGINS, ...popoverProps }}
          drawerAnchor={drawerAnchor}
        >
          <ActionMenuList actions={options} item={item} buttonRef={buttonRef} onClickActionMenuItem={close} />
        </AdaptiveMenu>
      )}
    </Box>
  );
}
