import { format } from 'date-fns';
import { autorun, compareStructural } from 'mobx';
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import { LOCALE } from '~/i18n/LOCALE';
import { translate } from '~/i18n/translate';
import { FileIconByName } from '~/components/files/FileIconByName';
import { CheckboxOnIcon, DeleteIcon, DownloadIcon } from '~/components/icons/icons';
import { PopoverMenu } from '~/components/menus/PopoverMenu';
import { getScreenType } from '~/components/root/getScreenType';
import type { ReportListPresenter } from './ReportListPresenter';
import type { ReportRow } from './ReportRow';
import { words } from './words';

interface Props {
  report: ReportRow;
  presenter: ReportListPresenter;
}

/**
 * Follows the selection without React, which would halt the page when a thousand rows are ticked at once. So would a
 * style for `.report-row:has(:checked)`.
 */
const Tick = ({ report, presenter }: Props) => (
  <input
    type="checkbox"
    aria-label={report.name}
    ref={(box) =>
      autorun(() => {
        box!.checked = presenter.selection.has(report.id);
        box!.closest('.report-row')!.classList.toggle('is-ticked', box!.checked);
      })
    }
    onChange={({ target }) => presenter.onSelectReport(report, target.checked)}
  />
);

const Menu = observer(({ report, presenter }: Props) => {
  const { isWideScreen } = getScreenType();
  const select = {
    title: words.text('report-list.select'),
    icon: <CheckboxOnIcon />,
    onClick: () => presenter.onSelectReport(report, true),
  };
  const download = {
    title: words.text('report-list.download'),
    icon: <DownloadIcon />,
    onClick: () => presenter.downloadReport(report),
  };
  const remove = {
    title: words.text('report-list.delete'),
    icon: <DeleteIcon />,
    onClick: () => presenter.removeReport(report),
  };
  return (
    <PopoverMenu
      className="report-menu"
      options={[...(isWideScreen ? [] : [select]), download, ...(report.canDelete ? [remove] : [])]}
      variant={isWideScreen ? 'popper' : 'drawer'}
    />
  );
});

const formatTime = (time: number) =>
  time ? format(time, 'd MMMM yyyy, HH:mm', { locale: LOCALE[translate.getCurrLang()] }) : '';

/** A refresh makes new rows; only those that have changed are drawn again. */
export const ReportListItem = memo(
  ({ report, presenter }: Props) => (
    <div role="listitem" className="report-row" data-ui-test="reportRow">
      <label className="checkbox-container report-tick">
        <Tick report={report} presenter={presenter} />
        <FileIconByName name={report.name} className="report-icon" />
      </label>
      <div className="report-texts">
        <button type="button" className="report-name" onClick={() => presenter.onClickReport(report)}>
          {report.name}
        </button>
        <span className="report-number">{report.number || words.text('report-list.emptyNumber')}</span>
        <span className="report-date">{formatTime(report.createdDate)}</span>
        <span className="report-owner">{report.ownerName}</span>
      </div>
      <Menu report={report} presenter={presenter} />
    </div>
  ),
  (one, other) => one.presenter === other.presenter && compareStructural(one.report, other.report),
);
