import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { flushSync } from 'react-dom';
import { getScreenType } from '../root/getScreenType';
import { DialogWithTabs, type DialogWithTabsProps } from './DialogWithTabs';
import { SaveButton } from './parts/SaveButton';

interface Props extends Pick<DialogWithTabsProps, 'tabs' | 'label' | 'onClose' | 'dialogProps'> {
  isOpen: boolean;
  hasChanges: boolean;
  isLoading?: boolean;
  isChangesSaved: boolean;
  setIsChangesSaved: (isSaved: boolean) => void;
  /** Called while the first tab is shown. */
  onClickSave: () => void;
}

const SAVED_SHOWN_MS = 2000;

/**
 * Tabs with a button that saves what the first holds. It stays mounted, and a save leads back to it, to show errors.
 */
export const DialogWithSaveButton = observer(
  ({ isOpen, tabs, hasChanges, isLoading, isChangesSaved, setIsChangesSaved, onClickSave, ...frame }: Props) => {
    const screen = getScreenType();
    const [tabIndex, setTabIndex] = useState(0);
    const forgetSaved = useEffectEvent(() => setIsChangesSaved(false));
    useEffect(() => {
      if (!isChangesSaved) return;
      const timer = setTimeout(() => forgetSaved(), SAVED_SHOWN_MS);
      return () => clearTimeout(timer);
    }, [isChangesSaved]);

    return (
      <DialogWithTabs
        {...frame}
        {...screen}
        open={isOpen}
        tabs={tabs.map((tab, index) => (index ? tab : { ...tab, staysMounted: true }))}
        currentTabIndex={tabIndex}
        onChooseTab={setTabIndex}
        fullScreen={!screen.isDesktopScreen}
        disableEnforceFocus
      >
        <SaveButton
          {...screen}
          isShow={hasChanges || isChangesSaved}
          isLoading={isLoading}
          isChangesSaved={isChangesSaved}
          onClick={() => {
            flushSync(() => setTabIndex(0));
            onClickSave();
          }}
        />
      </DialogWithTabs>
    );
  },
);
