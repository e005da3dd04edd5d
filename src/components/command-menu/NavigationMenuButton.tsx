import Fab from '@mui/material/Fab';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { hotKeys } from '~/page-framework/core/hotKeys';
import { LightningIcon } from '../icons/icons';
import { getScreenType } from '../root/getScreenType';
import { Z_INDEX_CONST } from '../theme/Z_INDEX_CONST';
import { navigationOptions } from './navigationOptions';
import { SlidingDialogPanel } from './SlidingDialogPanel';

interface Props {
  /** Ctrl+K opens the menu too, while the button's page is in front. */
  hasHotKey?: boolean;
}

/** The floating button of a page that leads to the main sections of the app. */
export const NavigationMenuButton = observer(({ hasHotKey = false }: Props) => {
  const text = useTexts();
  const { isMobileScreen, isTabletScreen } = getScreenType();
  const button = useRef<HTMLButtonElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const [search, setSearch] = useState('');
  useEffect(() => {
    if (hasHotKey) return hotKeys(button.current!, { 'Ctrl+KeyK': () => setIsOpen(true) });
  }, [hasHotKey]);
  const close = () => {
    setIsOpen(false);
    setSearch('');
  };
  return (
    <>
      <Fab
        ref={button}
        color="primary"
        size={isMobileScreen ? 'large' : 'medium'}
        aria-label={text('common:commandMenu.group.navigation')}
        data-ui-test="commandMenuButton"
        onClick={() => setIsOpen(true)}
        sx={{
          position: 'fixed',
          zIndex: Z_INDEX_CONST.FLOATING,
          right: 24,
          bottom: 'calc(24px + env(safe-area-inset-bottom))',
        }}
      >
        <LightningIcon />
      </Fab>
      <SlidingDialogPanel
        isOpen={isOpen}
        onClose={close}
        menuOptions={isOpen ? navigationOptions(close) : []}
        searchValue={search}
        onChangeSearchValue={setSearch}
        searchPlaceholder={text('common:common.search')}
        hideBackdrop
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
      />
    </>
  );
});
