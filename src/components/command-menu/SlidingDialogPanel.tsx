import ListItemButton from '@mui/material/ListItemButton';
import { styled } from '@mui/material/styles';
import { motion } from 'motion/react';
import { useEffect, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { hiddenScrollBar } from '../dialogs/parts/hiddenScrollBar';
import { ArrowBackIcon } from '../icons/icons';
import { ANIMATION_CONST } from '../theme/ANIMATION_CONST';
import { commandMenuDialogHelper } from './commandMenuDialogHelper';
import type { CommandMenuOption } from './CommandMenuOption';
import { DialogWithSearch, type DialogWithSearchProps } from './DialogWithSearch';
import { MenuListItem } from './MenuListItem';
import { DIALOG_WITH_SEARCH_DIALOG_HEIGHT } from './searchDialogSizes';

type FrameProps = 'isOpen' | 'onClose' | 'searchValue' | 'onChangeSearchValue' | 'searchPlaceholder' | 'hideBackdrop';

interface Props extends Pick<DialogWithSearchProps, FrameProps | 'isMobileScreen' | 'isTabletScreen'> {
  menuOptions: readonly CommandMenuOption[];
  isHideGroupName?: boolean;
}

/** A level keeps its rows until it has slid out of sight. */
const SLIDE_MS = 200;
const SPRING = { ...ANIMATION_CONST.transition, damping: 50 };

const Layer = styled(motion.div)({ position: 'absolute', inset: 0, ...hiddenScrollBar });

const placeOf = (side: number | false) => ({
  '& .MuiDialog-container': side && { alignItems: 'flex-start' },
  '& .MuiDialog-paper': {
    height: DIALOG_WITH_SEARCH_DIALOG_HEIGHT,
    boxShadow: 24,
    ...(side && { width: `calc(100% - ${2 * side}px)`, maxWidth: 'none', m: `0 ${side}px` }),
  },
});

/** The command menu: a search field over the commands of a screen, some of which open a second level. */
export function SlidingDialogPanel({ menuOptions, isHideGroupName, ...frame }: Props) {
  const { isOpen, searchValue, onChangeSearchValue, isMobileScreen, isTabletScreen } = frame;
  const t = useTexts();
  const [isSecondIn, setIsSecondIn] = useState(false);
  const [chosenId, setChosenId] = useState<string>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const search = useRef<HTMLInputElement>(null);
  const chosen = menuOptions.find(({ id }) => id === chosenId);

  useEffect(() => {
    if (!isOpen) return;
    return () => {
      clearTimeout(timer.current);
      setIsSecondIn(false);
      setChosenId(undefined);
    };
  }, [isOpen]);

  function show(id?: string): void {
    clearTimeout(timer.current);
    setIsSecondIn(id !== undefined);
    setChosenId(id);
    onChangeSearchValue('');
  }

  function slideTo(id?: string): void {
    // The focused row is about to be removed.
    search.current?.focus();
    clearTimeout(timer.current);
    setIsSecondIn(id !== undefined);
    timer.current = setTimeout(() => show(id), SLIDE_MS);
  }

  const levelOf = (options: readonly CommandMenuOption[]) => ({
    menuOptions: commandMenuDialogHelper.getMenuOptionsToRender(options, searchValue),
    hasSearchValue: Boolean(searchValue),
    isHideGroupName,
    isMobileScreen,
    isTabletScreen,
  });
  const inset = isMobileScreen ? 2.5 : 3;

  return (
    <DialogWithSearch
      {...frame}
      onBack={chosen && (() => slideTo())}
      searchRef={search}
      sx={placeOf(isMobileScreen ? 8 : Boolean(isTabletScreen) && 24)}
    >
      <Layer initial={false} animate={{ x: isSecondIn ? '-100%' : '0%' }} transition={SPRING}>
        {!chosen && <MenuListItem {...levelOf(menuOptions)} onClickOption={(id) => id === undefined || slideTo(id)} />}
      </Layer>
      <Layer initial={false} animate={{ x: isSecondIn ? '0%' : '100%' }} transition={SPRING}>
        {chosen && (
          <>
            <ListItemButton
              data-ui-test="comeBackButton"
              onClick={() => slideTo()}
              sx={{ gap: inset, height: 56, px: inset, color: 'text.secondary', typography: 'body1' }}
            >
              <ArrowBackIcon />
              {t('common.backButton')}
            </ListItemButton>
            <MenuListItem {...levelOf(chosen.data ?? [])} onClickOption={() => show()} />
          </>
        )}
      </Layer>
    </DialogWithSearch>
  );
}
