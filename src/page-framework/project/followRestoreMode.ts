import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { onRightsChanged } from '~/access/onRightsChanged';
import { AppStore } from '~/offline-store/store/AppStore';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import type { ListItem } from '../lists/ItemStrategy';
import type { ListWithPanelClass } from '../lists/panel/ListWithPanelClass';
import type { SelectableRow } from '../lists/SelectableListClass';

type Question = () => boolean | Promise<boolean>;

/** Callbacks that decide on the buttons of the selection panel. A missing one counts as false. */
export interface PanelQuestions {
  shouldShowRestore?: Question;
  shouldEnableRestore?: Question;
  shouldShowErase?: Question;
  shouldEnableErase?: Question;
}

/** Shows a list's check boxes and selection panel in restore mode, and keeps the panel's buttons up to date. */
export function followRestoreMode<Data extends ListItem, Row extends SelectableRow>(
  list: ListWithPanelClass<Data, Row>,
  questions: PanelQuestions,
): void {
  const updates = latestOnly();
  const buttons = [
    ['shouldShowRestore', list.showRestoreOption, list.hideRestoreOption],
    ['shouldEnableRestore', list.enableRestoreOption, list.disableRestoreOption],
    ['shouldShowErase', list.showEraseOption, list.hideEraseOption],
    ['shouldEnableErase', list.enableEraseOption, list.disableEraseOption],
  ] as const;

  const updatePanel = debounce(() => {
    if (AppStore.isRestoreMode() && list.count()) {
      list.showCheckboxes();
      list.showControlPanel();
    } else {
      list.hideCheckboxes();
      list.hideControlPanel();
    }
  });

  async function applyAnswers(): Promise<void> {
    const isNewest = updates.next();
    for (const [question, onYes, onNo] of AppStore.isRestoreMode() ? buttons : []) {
      const answer = await questions[question]?.();
      if (!isNewest()) return;
      (answer ? onYes : onNo)();
    }
    (list.haveSelectableItems() ? list.enableSelectAllOption : list.disableSelectAllOption)();
  }
  const updateButtons = debounce(() =>
    applyAnswers().catch((failure: unknown) => CommonLogger.error('the panel of a list is out of date', failure)),
  );

  const update = () => {
    updatePanel();
    updateButtons();
  };
  Broadcast.on(AppStoreModeEvents.onSet, update);
  list.onSelectionChanged(update);
  onRightsChanged(updateButtons);
  // Otherwise the panel would be visible until the first rows arrive.
  list.hideControlPanel();
}
