import type { PopoverPosition } from '@mui/material/Popover';
import { observer } from 'mobx-react-lite';
import {
  type MouseEvent,
  type ReactElement,
  type ReactNode,
  type SyntheticEvent,
  type TouchEvent,
  useState,
} from 'react';
import { LongPressEventType, useLongPress } from 'use-long-press';
import { useTexts } from '~/i18n/useTexts';
import { AdaptiveMenu } from '../../menus/AdaptiveMenu';
import { getScreenType } from '../../root/getScreenType';
import { CORNER_RADIUS } from '../../theme/sizes/CORNER_RADIUS';

interface Props {
  children: ReactElement;
  /** Usually an `ActionMenuList`. */
  menuItems: ReactNode;
  disabled?: boolean;
  onOpenMenu?: () => void;
}

interface Menu {
  variant: 'popover' | 'drawer';
  at: PopoverPosition;
  isOpen: boolean;
}

const LONG_PRESS_MS = 500;
/** A finger that holds still may drift this far. More movement counts as scrolling. */
const DRIFT_PX = 10;
const NOT_SELECTED = { userSelect: 'none', WebkitUserSelect: 'none', WebkitTouchCallout: 'none' } as const;
const PAPER = { sx: { borderRadius: CORNER_RADIUS.LARGE } };

/** Some browsers also raise `contextmenu` for a long touch. */
const isByFinger = ({ nativeEvent }: MouseEvent) => (nativeEvent as PointerEvent).pointerType === 'touch';

/** React events bubble through portals. Ignores those from a menu or dialog that the card has opened. */
const onCardOnly =
  <Event extends SyntheticEvent>(act: (event: Event) => void) =>
  (event: Event) => {
    if (event.currentTarget.contains(event.target as Node)) act(event);
  };

/**
 * A card with a context menu, which opens at the pointer on a right click or a long press. On narrow screens a long
 * press opens a bottom sheet instead.
 */
export const CardWithContextMenu = observer(({ children, menuItems, disabled, onOpenMenu }: Props) => {
  const text = useTexts();
  // The menu is not rendered until it is first opened: a page has hundreds of cards.
  const [menu, setMenu] = useState<Menu>();
  const close = () => setMenu((shown) => shown && { ...shown, isOpen: false });

  function open(variant: Menu['variant'], { clientX, clientY }: Pick<MouseEvent, 'clientX' | 'clientY'>): void {
    onOpenMenu?.();
    setMenu({ variant, at: { left: clientX, top: clientY }, isOpen: true });
  }

  const press = useLongPress(
    (event) => open(getScreenType().isWideScreen ? 'popover' : 'drawer', (event as TouchEvent).touches[0]!),
    {
      detect: LongPressEventType.Touch,
      threshold: LONG_PRESS_MS,
      cancelOnMovement: DRIFT_PX,
      // Otherwise lifting the finger would tap the menu that has opened under it.
      onFinish: ({ nativeEvent }) => nativeEvent.cancelable && nativeEvent.preventDefault(),
    },
  )();

  const bySecondaryClick = (act: (event: MouseEvent) => void) => (event: MouseEvent) => {
    event.preventDefault();
    if (!isByFinger(event)) act(event);
  };
  const gestures = {
    ...press,
    onTouchStart: onCardOnly(press.onTouchStart),
    onTouchCancel: press.onTouchEnd,
    onContextMenu: onCardOnly(bySecondaryClick((event) => open('popover', event))),
  };

  return (
    <>
      <div
        {...(!disabled && gestures)}
        style={{ display: 'contents', ...(!disabled && navigator.maxTouchPoints > 0 && NOT_SELECTED) }}
      >
        {children}
      </div>
      {menu && (
        <AdaptiveMenu
          variant={menu.variant}
          isOpen={menu.isOpen}
          onClose={close}
          label={text('common.actions')}
          anchorPosition={menu.at}
          popoverProps={{ onContextMenu: bySecondaryClick(close), slotProps: { paper: PAPER } }}
        >
          <div onClick={close}>{menuItems}</div>
        </AdaptiveMenu>
      )}
    </>
  );
});
