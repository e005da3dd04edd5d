import IconButton from '@mui/material/IconButton';
import Paper from '@mui/material/Paper';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { translate } from '~/i18n/translate';
import { FilterIcon } from '~/components/icons/icons';
import { EmptyList } from '~/components/lists/EmptyList';
import { PagedListView } from '~/components/lists/PagedListView';
import { SearchInput } from '~/components/lists/search/SearchInput';
import { getScreenType } from '~/components/root/getScreenType';
import { Filter } from './Filter';
import { ReportListHeader } from './ReportListHeader';
import { ReportListItem } from './ReportListItem';
import type { ReportListPresenter } from './ReportListPresenter';
import { words } from './words';

interface Props {
  presenter: ReportListPresenter;
}

const EmptyReports = observer(({ presenter }: Props) => (
  <EmptyList
    className="reports-empty"
    title={words.text(presenter.isFiltered ? 'report-list.noSearchResult' : 'report-list.noReports')}
    message={!presenter.isFiltered && words.text('report-list.noReportsHint')}
  />
));

const Reports = observer(({ presenter }: Props) => (
  <PagedListView
    key={String(presenter.isSelectionShown)}
    list={presenter.shownList}
    InfiniteScrollProps={{ role: 'list' }}
    renderItem={(report) => <ReportListItem key={report.id} report={report} presenter={presenter} />}
    emptyList={<EmptyReports presenter={presenter} />}
  />
));

/** The header, and the rows, which must not be drawn again when the first of them is ticked. */
const List = observer(({ presenter, children }: Props & { children: ReactNode }) => (
  <div className={`reports-list${presenter.selection.size ? ' is-selecting' : ''}`}>
    <ReportListHeader presenter={presenter} />
    {children}
  </div>
));

const Search = observer(({ presenter }: Props) => (
  <SearchInput
    startIcon
    keyword={presenter.keyword}
    placeholder={words.text('report-list.searchPlaceholder')}
    onChange={presenter.onChangeKeyword}
  />
));

export const ReportListScreen = observer(({ presenter }: Props) => {
  const { isWideScreen } = getScreenType();
  const [isFilterOpen, setFilterOpen] = useState(false);
  return (
    <div className="n-content reports">
      <div className="reports-main">
        <div className="reports-top">
          <Paper elevation={0} className="reports-search">
            <Search presenter={presenter} />
          </Paper>
          {!isWideScreen && (
            <IconButton
              className="reports-filter-button"
              color={presenter.isFilterApplied ? 'primary' : undefined}
              aria-label={translate.getTranslate('filter.popupTitle')}
              onClick={() => setFilterOpen(true)}
            >
              <FilterIcon />
            </IconButton>
          )}
        </div>
        <List presenter={presenter}>
          <Reports presenter={presenter} />
        </List>
      </div>
      <Filter presenter={presenter} isOpen={isFilterOpen} onClose={() => setFilterOpen(false)} />
    </div>
  );
});
