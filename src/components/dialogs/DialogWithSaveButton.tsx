import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
import { getScreenType } from '../root/getScreenType';
import { DialogWithTabs, type DialogWithTabsProps } from './DialogWithTabs';
import { SaveButton } from './SaveButton';

interface Props extends Pick<DialogWithTabsProps, 'tabs' | 'onClose' | 'dialogProps'> {
  isOpen: boolean;
  hasChanges: boolean;
  isLoading?: boolean;
  isChangesSaved: boolean;
  setIsChangesSaved: (isSaved: boolean) => void;
  onClickSave: () => void;
}

const SAVED_SHOWN_MS = 2000;

export const DialogWithSaveButton = observer(
  ({ isOpen, hasChanges, isLoading, isChangesSaved, setIsChangesSaved, onClickSave, ...frame }: Props) => {
    const screen = getScreenType();
    const forgetSaved = useEffectEvent(() => setIsChangesSaved(false));
    useEffect(() => {
      if (!isChangesSaved) return;
      const timer = setTimeout(() => forgetSaved(), SAVED_SHOWN_MS);
      return () => clearTimeout(timer);
    }, [isChangesSaved]);

    return (
      <DialogWithTabs {...frame} {...screen} open={isOpen} fullScreen={!screen.isDesktopScreen} disableEnforceFocus>
        <SaveButton
          {...screen}
          isShow={hasChanges || isChangesSaved}
          isLoading={isLoading}
          isChangesSaved={isChangesSaved}
          onClick={onClickSave}
        />
      </DialogWithTabs>
    );
  },
);
