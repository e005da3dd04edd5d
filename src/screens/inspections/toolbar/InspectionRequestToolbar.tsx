import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DialogBottomNavigation } from '~/components/dialogs/parts/DialogBottomNavigation';
import { MoreActionDialog } from '~/components/menus/MoreActionDialog';
import { ToolbarAction } from '~/components/menus/ToolbarAction';
import { getScreenType } from '~/components/root/getScreenType';
import type { InspectionRequestListPresenter } from '../list/InspectionRequestListPresenter';
import { words } from '../words';
import { FilterChips } from './FilterChips';
import { SortComponent } from './SortComponent';
import { toolbarItems } from './toolbarItems';

interface Props {
  presenter: InspectionRequestListPresenter;
}

/** The title, the actions of the list (at the bottom of a narrow screen) and the filters that are set. */
export const InspectionRequestToolbar = observer(({ presenter }: Props) => {
  const { menus, isFiltered, sortParams } = presenter;
  const { isWideScreen } = getScreenType();
  const [moreButton, setMoreButton] = useState<HTMLElement | null>(null);
  const items = toolbarItems(presenter);
  return (
    <>
      <Box sx={{ display: 'flex', alignItems: 'center', minHeight: 40, mb: isWideScreen ? 2 : 1 }}>
        <Typography variant="h5" component="h1" sx={{ flex: 1, typography: { xs: 'h6', md: 'h5' } }}>
          {words.text('inspectionRequest.title')}
        </Typography>
        {isWideScreen &&
          items.map((item) => (
            <ToolbarAction
              key={item.uiTestId}
              item={item}
              onClick={({ currentTarget }) => item.isAnchor && setMoreButton(currentTarget)}
            />
          ))}
      </Box>
      <FilterChips presenter={presenter} />
      {!isWideScreen && <DialogBottomNavigation actions={items} />}
      <MoreActionDialog
        open={menus.opened === 'more'}
        onClose={menus.close}
        anchorEl={moreButton}
        isWideScreen={isWideScreen}
        sortComponent={<SortComponent sortParams={sortParams} onChange={presenter.onUpdateSortParams} />}
        hasFilters={isFiltered}
        onClickGenerateReport={presenter.onClickGenerateReport}
      />
    </>
  );
});
