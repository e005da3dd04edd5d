import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { ViewItemActionDialog } from '../actions/ViewItemActionDialog';
import type { ViewDisplayItemsPresenter } from './ViewDisplayItemsPresenter';

export const drawActionDialog = (display: ViewDisplayItemsPresenter): MountedDialog =>
  mountInBody(
    <ViewItemActionDialog
      isOpen
      onClose={display.closeActionDialog}
      onDelete={() => void display.deleteSelectedItems()}
      onGenerateReport={display.generateReportBySelectedItems}
    />,
    display.closeActionDialog,
  );
