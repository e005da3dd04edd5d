import ArrowDropDown from '@mui/icons-material/ArrowDropDown';
import ArrowDropUp from '@mui/icons-material/ArrowDropUp';
import Button from '@mui/material/Button';
import MenuItem from '@mui/material/MenuItem';
import MenuList from '@mui/material/MenuList';
import { Popover } from '../../root/Popover';
import Typography from '@mui/material/Typography';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { DialogTab } from './DialogTab';
import { DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE } from './splitterSizes';

interface Props {
  tabs: readonly DialogTab[];
  current: DialogTab;
  /** How often the user has chosen from these menus: each tab has its own, and a choice hides the pressed one. */
  choices: number;
  isShown: boolean;
  onChoose: (id: string) => void;
}

/** The tabs of a dialog on narrow screens: a button in the title bar, and the list under it. */
export function TabsMenu({ tabs, current, choices, isShown, onChoose }: Props) {
  const [isOpen, setIsOpen] = useState(false);
  const button = useRef<HTMLButtonElement>(null);
  const takeFocus = useEffectEvent(() => isShown && button.current?.focus());
  useEffect(() => {
    // Without the focus inside, Escape would no longer close the dialog.
    if (choices) takeFocus();
  }, [choices]);
  return (
    <>
      <Button
        ref={button}
        data-ui-test="tabsMenuButton"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setIsOpen(true)}
        endIcon={isOpen ? <ArrowDropUp /> : <ArrowDropDown />}
        sx={{ minWidth: 0, mx: 'auto', color: 'text.primary' }}
      >
        <Typography variant="subtitle2" component="span" noWrap>
          {current.label}
        </Typography>
      </Button>
      <Popover
        open={isOpen}
        onClose={() => setIsOpen(false)}
        anchorReference="anchorPosition"
        anchorPosition={{ top: DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE, left: 0 }}
        marginThreshold={0}
        slotProps={{ paper: { square: true, sx: { width: '100%', maxWidth: '100%' } } }}
      >
        <MenuList autoFocusItem disablePadding>
          {tabs.map(({ id, label, uiTestId }, place) => (
            <MenuItem
              key={id}
              data-ui-test={uiTestId}
              selected={id === current.id}
              divider={place < tabs.length - 1}
              onClick={() => {
                setIsOpen(false);
                onChoose(id);
              }}
              sx={{ justifyContent: 'center' }}
            >
              {label}
            </MenuItem>
          ))}
        </MenuList>
      </Popover>
    </>
  );
}
