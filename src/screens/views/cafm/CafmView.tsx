import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { useTexts } from '~/i18n/useTexts';
import { getScreenType } from '~/components/root/getScreenType';
import { useCloseOnBack } from '~/components/root/useCloseOnBack';
import { ViewEmptyList } from '../display/ViewEmptyList';
import { Cafm } from './Cafm';
import { CafmViewItem } from './CafmViewItem';
import type { CafmViewPresenter } from './CafmViewPresenter';
import { getSource } from './getSource';
import { RetryBar } from './RetryBar';
import { SlidingButton } from './SlidingButton';

/** The chosen drawing with the pins of the view's items. */
export const CafmView = observer(({ presenter }: { presenter: CafmViewPresenter }) => {
  const t = useTexts();
  const [place, setPlace] = useState<HTMLElement | null>(null);
  const { isCreation, shapesForCreate, focusedItem, hasFailed } = presenter;
  useCloseOnBack(isCreation, () => void presenter.onClickBack());
  useEffect(() => askBeforeLeaving(() => presenter.shapesForCreate.length > 0), [presenter]);
  const source = getSource(presenter.document);
  if (!source) {
    return <ViewEmptyList settings={presenter.view?.settings} isNothingSelected={!presenter.isFilterSelected} />;
  }
  return (
    <Box ref={setPlace} sx={{ position: 'absolute', inset: 0, overflow: 'hidden' }}>
      <Cafm
        url={source}
        shapes={isCreation ? shapesForCreate : presenter.shapes}
        // The form that is opening has the marks already, and would lack further ones.
        showActions={isCreation && !presenter.isOpeningDialog}
        isWideScreen={getScreenType().isWideScreen}
        onChange={presenter.onChangeShapes}
        onTap={presenter.onTap}
      />
      {!isCreation && (hasFailed || presenter.isIncomplete) && (
        <RetryBar top={16} onRetry={hasFailed ? presenter.reloadItems : presenter.readOn} />
      )}
      <SlidingButton
        isShown={shapesForCreate.length > 0}
        title={t('common:common.save')}
        onClick={() => void presenter.onClickSave()}
      />
      {place && focusedItem && (
        <CafmViewItem
          item={focusedItem}
          anchorEl={place}
          onOpen={(id) => presenter.onClickItem(id)}
          onClose={presenter.onCloseViewItem}
        />
      )}
    </Box>
  );
});
