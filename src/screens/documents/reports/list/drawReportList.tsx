import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ReportListPresenter } from './ReportListPresenter';
import { ReportListScreen } from './ReportListScreen';
import './report-list.css';

export const drawReportList: DrawScreen = (place) => {
  const presenter = new ReportListPresenter();
  renderRoot(place, <ReportListScreen presenter={presenter} />);
  return whileShown(() => [presenter.open()]);
};
