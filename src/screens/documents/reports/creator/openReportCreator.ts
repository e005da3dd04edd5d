import { loadScreen } from '~/components/root/loadScreen';
import type { ReportCreatorParams } from './ReportCreatorViewModel';

/** Lets the user choose a template for a document about tasks. Its code is loaded with the first use. */
export function openReportCreator(params: ReportCreatorParams): void {
  loadScreen(
    () => import('./drawReportCreator'),
    ({ drawReportCreator }) => drawReportCreator().showDialog(params),
    () => {},
  );
}
