import { onEvents } from '~/kernel/base/onEvents';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { makeSavingCover } from '~/page-framework/pages/makeSavingCover';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { CANCEL_BUTTON_CLICKED_REASON } from '~/components/dialogs/confirm/CANCEL_BUTTON_CLICKED_REASON';
import { ConfirmDialog } from '~/components/dialogs/confirm/ConfirmDialog';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ConfirmUtils } from '~/components/dialogs/confirm/ConfirmUtils';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

type Works = readonly TreeItem[];
type Named = readonly Pick<TreeItem, 'name'>[];

const text = translate.getTranslate;
const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);

/**
 * Copying a building may take long. Without the cover nothing would show it, and who tried again would have two copies.
 */
async function copy(works: Works, withDocuments: boolean): Promise<boolean> {
  const cover = makeSavingCover();
  // The works of another project are on the same page.
  const release = onEvents([NavigationEvents.onChanged, ApplicationEvents.currentProjectUpdated], () =>
    cover.disable(),
  );
  cover.enable();
  try {
    return await projects().cloneItems(EntityUtils.getEntityIds(works), withDocuments);
  } finally {
    release();
    cover.destroy();
  }
}

/**
 * Each action asks the user, sends the request, and returns true when the selection should be cleared. `named` has the
 * names that tell the works apart, if they need any.
 */
export const WorkActions = {
  archive: (works: Works, named: Named = works): Promise<boolean> =>
    confirmedAction({
      question: {
        title: ConfirmUtils.getConfirmTitle(ObjectType.PROJECT),
        // Below many names, the warning would be out of view.
        message: `${text('confirmRemove.description.project')}\n\n${ProjectHelper.getEntityNames(named)}`,
        confirmLabel: text('project.archive'),
      },
      run: async () => {
        await projects().archiveItems(EntityUtils.getEntityIds(works));
      },
    }),

  restore: (works: Works, named: Named = works): Promise<boolean> =>
    confirmedAction({
      question: { title: text('restore.work.confirmRestore'), message: ProjectHelper.getEntityNames(named) },
      run: () => projects().restoreItems(works),
    }),

  erase: (works: Works, named: Named = works): Promise<boolean> =>
    confirmedAction({
      right: () => ProjectHelper.canEraseItems(works, 'work'),
      question: () => ProjectHelper.askErase(named, 'work'),
      run: () => projects().eraseItems(works),
    }),

  /** Asks whether to copy the documents too: "no" copies the works without them, and keeps the selection. */
  async duplicate(works: Works): Promise<boolean> {
    const options = { confirmLabel: text('confirm.yes'), cancelLabel: text('confirm.no'), canClose: true };
    try {
      await ConfirmDialog(text('confirmDuplicate.title'), text('confirmDuplicate.description'), options);
    } catch (reason) {
      if (reason === CANCEL_BUTTON_CLICKED_REASON) await copy(works, false);
      return false;
    }
    return copy(works, true);
  },
};
