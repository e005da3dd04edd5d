import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { KeptWhileClosing } from '~/components/dialogs/parts/KeptWhileClosing';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { getScreenType } from '~/components/root/getScreenType';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import type { ViewItem } from '../display/ViewItem';
import { DialogViewManagerPresenter } from './DialogViewManagerPresenter';
import { ViewWithSearch } from './ViewWithSearch';
import type { Showing } from './ViewWithSearchManagerPresenter';

interface Choice extends Pick<Showing, 'multiple' | 'variables'> {
  viewId?: string;
  /** What has been picked so far: items, or what a form has stored of them. */
  values: readonly ViewItem[];
}

interface Props extends Choice {
  isOpen: boolean;
  title?: string;
  onClose: () => void;
  /** Receives all picked items. */
  onApply: (items: readonly ViewItem[]) => void;
}

interface ContentProps extends Choice {
  presenter: DialogViewManagerPresenter;
  scrollableTarget: RefObject<HTMLElement | null>;
}

const SIDE_BY_SIDE: Partial<DialogAction> = {
  fullWidth: true,
  size: 'large',
  style: { borderRadius: CORNER_RADIUS.MEDIUM },
};

/** Is mounted with each opening, and shows the view until the dialog has faded out. */
function Content({ presenter, viewId, scrollableTarget, ...choice }: ContentProps) {
  const place = useRef<HTMLDivElement>(null);
  const open = useEffectEvent(() => {
    if (!viewId) return;
    void presenter.init({
      ...choice,
      viewId,
      container: place.current!,
      scrollableTarget: scrollableTarget.current,
    });
  });
  useEffect(() => {
    open();
    return () => presenter.unmount();
  }, [presenter, viewId]);

  return <ViewWithSearch presenter={presenter} viewRef={place} />;
}

/** A dialog in which items of a view are picked. */
export const DialogViewManager = observer(({ isOpen, title, onClose, onApply, ...choice }: Props) => {
  const t = useTexts();
  const { isWideScreen } = getScreenType();
  const [presenter] = useState(() => new DialogViewManagerPresenter());
  const contentRef = useRef<HTMLDivElement>(null);

  function apply(): void {
    onApply(presenter.getResult(choice.values));
    onClose();
  }

  const actions: DialogAction[] = [
    { title: t('common:common.cancel'), buttonVariant: 'outlined', uiTestId: 'cancelButton', onClick: onClose },
    {
      title: t('common:common.ready'),
      buttonVariant: 'contained',
      color: 'primary',
      uiTestId: 'applyButton',
      disabled: !presenter.canApply,
      onClick: apply,
    },
  ];

  return (
    <UniversalDialog
      isOpen={isOpen}
      title={title}
      isWideScreen={isWideScreen}
      onClose={onClose}
      actions={isWideScreen ? actions : actions.map((action) => ({ ...action, ...SIDE_BY_SIDE }))}
      dialogProps={{ maxWidth: 'md' }}
      dialogContentProps={{ ref: contentRef }}
    >
      <KeptWhileClosing isOpen={isOpen}>
        <Box sx={{ pt: isWideScreen ? 2 : 0 }}>
          <Content {...choice} presenter={presenter} scrollableTarget={contentRef} />
        </Box>
      </KeptWhileClosing>
    </UniversalDialog>
  );
});
