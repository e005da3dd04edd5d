import Box, { type BoxProps } from '@mui/material/Box';
import Skeleton from '@mui/material/Skeleton';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { SlidingDialogPanel } from '~/components/command-menu/SlidingDialogPanel';
import { NAVIGATION_HEIGHT } from '~/components/dialogs/parts/DialogBottomNavigation';
import { AddIcon } from '~/components/icons/icons';
import { InfinityList } from '~/components/lists/InfinityList';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { getScreenType } from '~/components/root/getScreenType';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { MAX_CONTENT_WIDTH } from '~/components/theme/sizes/MAX_CONTENT_WIDTH';
import { CreateReportDialog } from '~/screens/documents/templates/CreateReportDialog';
import { OpeningBar } from '~/screens/forms/instances/OpeningBar';
import { Onboarding } from '../onboarding/Onboarding';
import { DateRangeDialog } from '../toolbar/DateRangeDialog';
import { FilterCategoryDialog } from '../toolbar/FilterCategoryDialog';
import { InspectionRequestToolbar } from '../toolbar/InspectionRequestToolbar';
import { SearchFilterDialog } from '../toolbar/SearchFilterDialog';
import { commandMenuOptions } from '../toolbar/toolbarItems';
import { words } from '../words';
import { INSPECTION_REQUEST_CARD_HEIGHT, InspectionRequestCard } from './InspectionRequestCard';
import type { InspectionRequestListPresenter } from './InspectionRequestListPresenter';
import { StatusCommandMenu } from './StatusCommandMenu';

interface Props {
  presenter: InspectionRequestListPresenter;
}

const PLACEHOLDERS = 16;

const Cards = (props: BoxProps) => (
  <Box
    {...props}
    sx={{
      display: 'grid',
      gridTemplateColumns: {
        xs: 'minmax(0, 1fr)',
        sm: 'repeat(2, minmax(0, 1fr))',
        md: 'repeat(3, minmax(0, 1fr))',
        lg: 'repeat(4, minmax(0, 1fr))',
      },
      gap: { xs: 1, sm: 2 },
    }}
  />
);

const InspectionRequestListSkeleton = () => (
  <Cards aria-busy>
    {Array.from({ length: PLACEHOLDERS }, (_, place) => (
      <Box
        key={place}
        sx={{
          height: INSPECTION_REQUEST_CARD_HEIGHT,
          p: 2,
          borderRadius: CORNER_RADIUS.LARGE,
          bgcolor: 'background.paper',
        }}
      >
        <Skeleton variant="rounded" width={125} height={32} sx={{ mb: 1.5 }} />
        <Skeleton variant="text" width="80%" />
        <Skeleton variant="text" width="50%" />
      </Box>
    ))}
  </Cards>
);

const EmptyRequests = observer(({ presenter }: Props) => {
  const { isFiltered, canCreate } = presenter;
  const name = isFiltered ? 'emptyListFilter' : 'emptyList';
  return (
    <Box sx={{ maxWidth: 460, mx: 'auto', py: 12, textAlign: 'center' }}>
      <Typography variant="h6" component="p" gutterBottom>
        {words.text(`inspectionRequest.${name}.title`)}
      </Typography>
      <Typography color="textSecondary">
        {words.text(
          isFiltered ? 'inspectionRequest.emptyListFilter.subTitle' : 'inspectionRequest.emptyList.subTitle1',
        )}
      </Typography>
      {!isFiltered && canCreate && (
        <Typography color="textSecondary">
          {words.text('inspectionRequest.emptyList.subTitle2')} <AddIcon sx={{ verticalAlign: 'bottom' }} />
        </Typography>
      )}
    </Box>
  );
});

const Requests = observer(({ presenter }: Props) => {
  const { list, filters, sortParams } = presenter;
  const { items, isLoading, hasFailed } = list;
  const failure = <LoadFailure onRetry={list.restart} />;
  if (isLoading && !items.length) return <InspectionRequestListSkeleton />;
  if (presenter.isOutdated) return failure;
  return (
    <Box
      aria-busy={isLoading}
      // The cards of the former filters stay until the new ones arrive.
      sx={{ opacity: isLoading ? 0.5 : 1, transition: 'opacity 0.2s', transitionDelay: isLoading ? '0.3s' : '0s' }}
    >
      <InfinityList
        resetScroll={JSON.stringify([filters, sortParams])}
        items={items}
        itemsOnPage={list.pageSize}
        hasMore={list.hasMore}
        onShowMore={list.showMore}
        element={Cards}
        emptyList={hasFailed ? failure : <EmptyRequests presenter={presenter} />}
        renderItem={(request) => <InspectionRequestCard key={request.id} request={request} presenter={presenter} />}
      />
    </Box>
  );
});

const Dialogs = observer(({ presenter }: Props) => {
  const text = useTexts();
  const { menus, filters, reportTemplates, reportParams } = presenter;
  const { opened, currentFilterCategoryType: type } = menus;
  const { isMobileScreen, isTabletScreen, isWideScreen } = getScreenType();
  const period = type === 'createdDate' || type === 'inspectionDate' ? filters[type] : {};
  const toDate = (time: number | undefined) => (time ? new Date(time) : null);
  return (
    <>
      <SlidingDialogPanel
        isOpen={opened === 'commands'}
        onClose={menus.close}
        searchValue={menus.searchValue}
        onChangeSearchValue={menus.onChangeSearchValue}
        searchPlaceholder={text('common:common.search')}
        menuOptions={commandMenuOptions(presenter)}
        hideBackdrop={isWideScreen}
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
      />
      <StatusCommandMenu presenter={presenter} />
      {opened === 'filters' && <FilterCategoryDialog presenter={presenter} />}
      {opened === 'search' && (
        <SearchFilterDialog value={filters.title} onSearch={presenter.onChangeSearchFilter} onClose={menus.close} />
      )}
      {opened === 'dates' && (
        <DateRangeDialog
          values={[toDate(period.startTime), toDate(period.endTime)]}
          onChange={presenter.onChangeDates}
          onClose={menus.close}
        />
      )}
      {opened === 'report' && (
        <CreateReportDialog isOpen templates={reportTemplates} reportParams={reportParams} onClose={menus.close} />
      )}
    </>
  );
});

export const InspectionRequestListScreen = ({ presenter }: Props) => (
  <Box
    sx={{
      maxWidth: MAX_CONTENT_WIDTH,
      mx: 'auto',
      px: { xs: 2, md: 3 },
      py: 2,
      pb: { xs: `calc(${NAVIGATION_HEIGHT + 16}px + env(safe-area-inset-bottom))`, md: 2 },
    }}
  >
    <OpeningBar presenter={presenter} />
    <InspectionRequestToolbar presenter={presenter} />
    <Requests presenter={presenter} />
    <Dialogs presenter={presenter} />
    <Onboarding />
  </Box>
);
