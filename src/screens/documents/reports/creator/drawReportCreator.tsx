import { drawOnce } from '../../../tasks/drawOnce';
import { ReportCreatorDialog } from './ReportCreatorDialog';
import { ReportCreatorViewModel } from './ReportCreatorViewModel';

const viewModel = new ReportCreatorViewModel();
const draw = drawOnce(<ReportCreatorDialog viewModel={viewModel} />, () => viewModel.close());

export function drawReportCreator(): ReportCreatorViewModel {
  draw();
  return viewModel;
}
