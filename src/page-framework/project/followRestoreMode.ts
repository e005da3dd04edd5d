import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { onRightsChanged } from '~/access/onRightsChanged';
import { AppStore } from '~/offline-store/store/AppStore';
import { AppStoreModEvents } from '~/vocabulary/events/AppStoreModeEvents';
import type { ListItem } from '../lists/ItemStrategy';
import type { ListWithPanelClass } from '../lists/ListWithPanelClass';
import type { SelectableRow } from '../lists/SelectableListClass';

type Question = () => boolean | Promise<boolean>;

/** What the owner of a list says about the buttons of its panel. No answer is a no. */
export interface PanelQuestions {
  shouldShowRestore?: Question;
  shouldEnableRestore?: Question;
  shouldShowErase?: Question;
  shouldEnableErase?: Question;
}

/** Gives a list its ticks and its panel while the archive is shown, and keeps the panel's buttons current. */
export function followRestoreMode<Data extends ListItem, Row extends SelectableRow>(
  list: ListWithPanelClass<Data, Row>,
  questions: PanelQuestions,
): void {
  const rounds = latestOnly();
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

  async function askOwner(): Promise<void> {
    const isNewest = rounds.next();
    for (const [question, onYes, onNo] of AppStore.isRestoreMode() ? buttons : []) {
      const answer = await questions[question]?.();
      if (!isNewest()) return;
      (answer ? onYes : onNo)();
    }
    (list.haveSelectableItems() ? list.enableSelectAllOption : list.disableSelectAllOption)();
  }
  const updateButtons = debounce(() =>
    askOwner().catch((failure: unknown) => CommonLogger.error('the panel of a list is out of date', failure)),
  );

  const update = () => {
    updatePanel();
    updateButtons();
  };
  Broadcast.on(AppStoreModEvents.onModeSet, update);
  list.onSelectionChanged(update);
  onRightsChanged(updateButtons);
  // The panel would otherwise stand there until the first rows have come.
  list.hideControlPanel();
}
