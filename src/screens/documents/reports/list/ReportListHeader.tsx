import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import IconButton from '@mui/material/IconButton';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useId } from 'react';
import { ChecklistIcon, DeleteIcon, DownloadIcon, ViewIcon } from '~/components/icons/icons';
import { getScreenType } from '~/components/root/getScreenType';
import type { ReportListPresenter } from './ReportListPresenter';
import { words } from './words';

interface Props {
  presenter: ReportListPresenter;
}

const ActionButton = observer(({ icon, title, onClick }: { icon: ReactNode; title: string; onClick: () => unknown }) =>
  getScreenType().isWideScreen ? (
    <Button disableRipple color="primary" startIcon={icon} onClick={() => onClick()}>
      {title}
    </Button>
  ) : (
    <IconButton disableRipple color="primary" aria-label={title} onClick={() => onClick()}>
      {icon}
    </IconButton>
  ),
);

const SelectionTools = observer(({ presenter }: Props) => {
  const { isSelectionShown } = presenter;
  return (
    <>
      <span className="reports-count" role="status">
        {presenter.selectionTitle}
      </span>
      <ActionButton
        icon={isSelectionShown ? <ViewIcon /> : <ChecklistIcon />}
        title={words.text(isSelectionShown ? 'report-list.showAll' : 'report-list.showSelected')}
        onClick={() => presenter.showSelection(!isSelectionShown)}
      />
      <ActionButton
        icon={<DownloadIcon />}
        title={words.text('report-list.download')}
        onClick={presenter.downloadSelectedReports}
      />
      {presenter.canDelete && (
        <ActionButton
          icon={<DeleteIcon />}
          title={words.text('report-list.delete')}
          onClick={presenter.removeSelectedReports}
        />
      )}
    </>
  );
});

const Titles = ({ tickId }: { tickId: string }) => (
  <div className="report-texts">
    <label className="report-name" htmlFor={tickId}>
      {words.text('report-list.selectAll')}
    </label>
    <span className="report-number">{words.text('report-list.number')}</span>
    <span className="report-date">{words.text('report-list.creationDate')}</span>
    <span className="report-owner">{words.text('report-list.creator')}</span>
  </div>
);

/**
 * The titles of the columns. While reports are ticked, what can be done with them takes their place, so that no row
 * moves.
 */
export const ReportListHeader = observer(({ presenter }: Props) => {
  const tickId = useId();
  const { selection } = presenter;
  const hasSelected = selection.size > 0;
  return (
    <div className="reports-header">
      <Checkbox
        checked={selection.isSelectedAll}
        indeterminate={hasSelected && !selection.isSelectedAll}
        disabled={!hasSelected && !presenter.list.items.length}
        slotProps={{ input: { id: tickId, 'aria-label': words.text('report-list.selectAll') } }}
        onChange={(_, isSelected) => presenter.setSelectedAll(isSelected)}
      />
      {hasSelected ? <SelectionTools presenter={presenter} /> : <Titles tickId={tickId} />}
    </div>
  );
});
