import Box from '@mui/material/Box';
import Divider from '@mui/material/Divider';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { onEvents } from '~/kernel/base/onEvents';
import { useTexts } from '~/i18n/useTexts';
import { ViewType } from '~/entities/view/ViewType';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { hotKeys } from '~/page-framework/core/hotKeys';
import { hiddenScrollBar } from '~/components/dialogs/parts/hiddenScrollBar';
import { AddIcon, ArrowBackIcon, FilterIcon, MoreIcon } from '~/components/icons/icons';
import { EmptyText } from '~/components/lists/EmptyText';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { SkeletonRows } from '~/components/lists/SkeletonRows';
import { MoreActionDialog } from '~/components/menus/MoreActionDialog';
import { ToolbarAction } from '~/components/menus/ToolbarAction';
import { getScreenType } from '~/components/root/getScreenType';
import { useCloseWithPage } from '~/components/root/useCloseWithPage';
import { OpeningBar } from '~/screens/forms/instances/OpeningBar';
import { FilterDialog } from './FilterDialog';
import { PageViewManagerPresenter } from './PageViewManagerPresenter';
import { ViewChipFilters } from './ViewChipFilters';
import { ViewFilterSidebar } from './ViewFilterSidebar';
import { words } from './words';

interface PresenterProps {
  presenter: PageViewManagerPresenter;
}

/** Brings the form renderer, which most visitors of a view do not need. */
const CreateReportDialog = lazy(async () => ({
  default: (await import('~/screens/documents/templates/CreateReportDialog')).CreateReportDialog,
}));

const OPENING = { isOpeningDialog: true };

/** The dialog would otherwise open over the next page. */
const OpeningReport = ({ onLeave }: { onLeave: () => void }) => {
  useCloseWithPage(true, onLeave);
  return <OpeningBar presenter={OPENING} />;
};

const MARGINS = { px: { xs: 2, md: 3 }, py: { xs: 1, md: 3 } };
/** The displays that draw up to the edges of the page. */
const WITHOUT_MARGINS: readonly (string | undefined)[] = [ViewType.Cafm, ViewType.Document];

/** On paper, lists go on over many sheets, at a width for all columns. The browser scales it down. */
const PRINTED = { '@media print': { height: 'auto', minWidth: 1180 } };
const PRINTED_ITEMS = { '@media print': { overflow: 'visible' } };

const PANEL = { display: 'flex', flex: 'none', alignItems: 'center', minHeight: 56, px: { xs: 1, md: 2 } };

const TopPanel = observer(({ presenter }: PresenterProps) => {
  const text = useTexts();
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const { viewTitle, disableActions, renderFilters } = presenter;
  return (
    <Box sx={PANEL}>
      {disableActions && (
        <ToolbarAction
          item={{
            icon: <ArrowBackIcon />,
            tooltipTitle: text('common:common.backButton'),
            uiTestId: 'titleAction',
            onClick: presenter.onClickTitleAction,
          }}
        />
      )}
      <Typography variant="subtitle1" component="h1" noWrap sx={{ flex: 1, px: 1 }}>
        {viewTitle}
      </Typography>
      <ToolbarAction
        item={{
          icon: <AddIcon />,
          tooltipTitle: text('common:common.create'),
          hotKey: 'C',
          disabled: !presenter.canAdd,
          uiTestId: 'createButton',
          onClick: presenter.onAddItem,
        }}
      />
      {renderFilters.length > 0 && (
        <ToolbarAction
          item={{
            icon: <FilterIcon />,
            tooltipTitle: text('common:common.filter'),
            hotKey: 'F',
            disabled: disableActions,
            uiTestId: 'filterButton',
            onClick: () => presenter.openFilterDialog(),
          }}
        />
      )}
      <ToolbarAction
        item={{
          icon: <MoreIcon />,
          tooltipTitle: text('common:common.moreActions'),
          disabled: disableActions,
          uiTestId: 'moreButton',
          onClick: presenter.openMoreActionDialog,
        }}
        onClick={({ currentTarget }) => setAnchor(currentTarget)}
      />
      <MoreActionDialog
        open={presenter.isOpenMoreActionDialog}
        anchorEl={anchor}
        isWideScreen={getScreenType().isWideScreen}
        hasFilters={presenter.hasFilters}
        onOpen={presenter.openMoreActionDialog}
        onClose={presenter.closeMoreActionDialog}
        onClickGenerateReport={presenter.onClickGenerateReport}
      />
    </Box>
  );
});

const Dialogs = observer(({ presenter }: PresenterProps) => (
  <>
    <OpeningBar presenter={presenter} />
    {presenter.filterDialog && (
      <FilterDialog
        presenter={presenter.filterDialog}
        open={presenter.isOpenFilterDialog}
        onChange={presenter.applyFilters}
        onClose={presenter.closeFilterDialog}
      />
    )}
    {presenter.isOpenCreateReportDialog && (
      <Suspense fallback={<OpeningReport onLeave={presenter.closeCreateReportDialog} />}>
        <CreateReportDialog
          isOpen
          templates={presenter.reportTemplates ?? []}
          reportParams={presenter.reportParams}
          onClose={presenter.closeCreateReportDialog}
        />
      </Suspense>
    )}
  </>
));

/** One view, with its title, its filters and what can be done with its items. */
export const PageViewManager = observer(({ viewId }: { viewId: string }) => {
  const [presenter] = useState(() => new PageViewManagerPresenter());
  const container = useRef<HTMLDivElement>(null);
  const open = () => presenter.init(viewId, container.current!);

  useEffect(() => {
    if (!viewId) return;
    void presenter.init(viewId, container.current!);
    return () => presenter.unmount();
  }, [presenter, viewId]);

  useEffect(() => {
    const retry = () => presenter.hasFailed && presenter.init(viewId, container.current!);
    return onEvents(WebsocketEvents.onSocketOpen, retry);
  }, [presenter, viewId]);

  useEffect(() => {
    const unlessInSidebar = (isOffered: () => boolean, act: () => void) => () => {
      if (presenter.isAutoFocusSidebar || !isOffered()) return false;
      return act();
    };
    return hotKeys(container.current!, {
      KeyF: unlessInSidebar(
        () => !presenter.disableActions,
        () => presenter.openFilterDialog(),
      ),
      KeyC: unlessInSidebar(() => presenter.canAdd, presenter.onAddItem),
    });
  }, [presenter]);

  const { sidebarFilter, selectedFilters, view } = presenter;
  const isFlowing = !WITHOUT_MARGINS.includes(view?.class);
  return (
    <Box sx={[{ display: 'flex', height: 'calc(100dvh - var(--header))' }, isFlowing && PRINTED]}>
      {sidebarFilter && getScreenType().isWideScreen && (
        <ViewFilterSidebar
          // The next view may have its filter at the same place.
          key={view?.id}
          filter={sidebarFilter}
          disabled={presenter.disableActions}
          onChange={presenter.onChangeFilter}
          onFocus={() => presenter.setAutoFocusSidebar(true)}
          onBlur={() => presenter.setAutoFocusSidebar(false)}
        />
      )}
      <Box sx={{ display: 'flex', flex: 1, flexDirection: 'column', minWidth: 0 }}>
        <TopPanel presenter={presenter} />
        <Divider />
        {selectedFilters.length > 0 && (
          <ViewChipFilters
            filters={selectedFilters}
            // On a phone, one of them chooses the drawing that a new item is being marked on.
            disabled={presenter.disableActions}
            openCurrentFilter={presenter.openFilterDialog}
            onClearFilter={presenter.onClearFilter}
            onClearAllFilters={presenter.onClearAllFilters}
          />
        )}
        {viewId && presenter.isLoading && (
          <Box sx={MARGINS}>
            <SkeletonRows />
          </Box>
        )}
        {presenter.hasFailed && <LoadFailure onRetry={open} />}
        {presenter.isMissing && <EmptyText title={words.text('unavailable')} />}
        <Box
          ref={container}
          tabIndex={0}
          sx={[
            { position: 'relative', flex: 1, minHeight: 0 },
            hiddenScrollBar,
            isFlowing && MARGINS,
            isFlowing && PRINTED_ITEMS,
          ]}
        />
      </Box>
      <Dialogs presenter={presenter} />
    </Box>
  );
});
