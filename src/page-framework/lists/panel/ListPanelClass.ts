/*
 * Turns taps on a checkbox and two buttons into four kinds of request, and leaves the work on the
 * list to whoever listens. The checkbox and the buttons are parts of their own, which init wires
 * to the shared listener collection and prepareContent binds to their elements inside the panel.
 * Information flows back through setSelectionStatus, by which the owner tells the panel what is
 * selected; the panel does not work that out itself.
 */
import { ListenersCollectionClass } from '~/kernel/base/ListenersCollectionClass';
import { makeLogger } from '~/kernel/base/makeLogger';
import { SELECTION_STATUS } from '~/vocabulary/SELECTION_STATUS';
import type { PaneOptions } from '../../dom/BasePaneClass';
import type { Elements } from '../../dom/dom';
import { type Hideable, ShowHidePaneClass } from '../../widgets/ShowHidePaneClass';
import { CheckboxClass } from '../CheckboxClass';
import { PanelButtonClass } from './PanelButtonClass';

type Listener = () => unknown;

export interface ListPanelOptions extends PaneOptions<Hideable> {
  onRequestSelectAll?: Listener;
  onRequestSelectNone?: Listener;
  onRequestRestore?: Listener;
  onRequestErase?: Listener;
}

const logger = makeLogger('project-actions');

/** The panel above a list: select all, restore, erase. */
export class ListPanelClass extends ShowHidePaneClass {
  /**
   * What was last reported through setSelectionStatus. A tap on the checkbox only sends a request
   * and does not change this by itself.
   */
  private status: SELECTION_STATUS = SELECTION_STATUS.NONE;
  private readonly selectAll = new CheckboxClass();
  private readonly restore = new PanelButtonClass();
  private readonly erase = new PanelButtonClass();
  private readonly listeners = new ListenersCollectionClass({
    requestSelectAll: true,
    requestSelectNone: true,
    requestRestore: true,
    requestErase: true,
  });

  override init(options: ListPanelOptions = {}): void {
    super.init(options);
    this.selectAll.init({
      onCheck: () => this.listeners.callAll('requestSelectAll'),
      onUncheck: () => this.listeners.callAll('requestSelectNone'),
    });
    this.restore.init({ onClick: () => this.listeners.callAll('requestRestore') });
    this.erase.init({ onClick: () => this.listeners.callAll('requestErase') });
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.selectAll.prepareContent(content?.find('.select-all-checkbox'));
    this.restore.prepareContent(content?.find('.btn-restore-item'));
    this.erase.prepareContent(content?.find('.btn-erase'));
  }

  onRequestSelectAll(listener?: Listener): void {
    this.listeners.add('requestSelectAll', listener);
  }

  onRequestSelectNone(listener?: Listener): void {
    this.listeners.add('requestSelectNone', listener);
  }

  onRequestRestore(listener?: Listener): void {
    this.listeners.add('requestRestore', listener);
  }

  onRequestErase(listener?: Listener): void {
    this.listeners.add('requestErase', listener);
  }

  getSelectionStatus(): SELECTION_STATUS {
    return this.status;
  }

  setSelectionStatus(status: SELECTION_STATUS): void {
    // The test looks among the keys of SELECTION_STATUS, so a status passes only if it is also the
    // name of a key. An unknown one is logged and leaves both the status and the checkbox as they
    // were.
    if (!Object.hasOwn(SELECTION_STATUS, status)) {
      logger.error(`setSelectionStatus# unknown status ${status}`);
      return;
    }
    this.status = status;
    // Only ALL ticks the box; each other status clears it, so a partial selection looks the same
    // as none.
    this.selectAll.updateState(status === SELECTION_STATUS.ALL);
  }

  /**
   * Arrow fields keep their own this, so they can be handed over as plain callbacks. As they are
   * set on each instance, they hide methods of the same name in a subclass.
   */
  enableSelectAllOption = (): void => this.selectAll.enable();
  disableSelectAllOption = (): void => this.selectAll.disable();
  enableRestoreOption = (): void => this.restore.enable();
  disableRestoreOption = (): void => this.restore.disable();
  showRestoreOption = (): void => this.restore.show();
  hideRestoreOption = (): void => this.restore.hide();
  enableEraseOption = (): void => this.erase.enable();
  disableEraseOption = (): void => this.erase.disable();
  showEraseOption = (): void => this.erase.show();
  hideEraseOption = (): void => this.erase.hide();
}
