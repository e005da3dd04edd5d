import { CommonLogger } from '~/kernel/base/CommonLogger';
import { translate } from '~/i18n/translate';
import { showFailure } from '~/server/rest/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/EntityUtils';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { CANCEL_BUTTON_CLICKED_REASON } from '~/components/dialogs/CANCEL_BUTTON_CLICKED_REASON';
import { ConfirmDialog } from '~/components/dialogs/ConfirmDialog';
import { ConfirmUtils } from '~/components/dialogs/ConfirmUtils';
import { ObjectType } from '~/vocabulary/ObjectType';

type Works = readonly TreeItem[];

const text = translate.getTranslate;
const projects = () => DomainContextProvider.controllerByType(ObjectType.PROJECT);

/** A declined question is silent; a failed request is not. */
async function askAndSend(name: string, question: Promise<void>, send: () => Promise<unknown>): Promise<boolean> {
  try {
    await question;
  } catch {
    return false;
  }
  try {
    await send();
    return true;
  } catch (failure) {
    CommonLogger.error(`Error ${name} item(s)`, failure);
    showFailure(failure);
    return false;
  }
}

/** Asks the user and sends the request; the lists follow the server's events. Each tells whether the selection has served. */
export const WorkActions = {
  archive(works: Works): Promise<boolean> {
    const title = ConfirmUtils.getConfirmTitle(ObjectType.PROJECT);
    const question = ConfirmDialog(title, text('confirmRemove.description.project'), {
      confirmLabel: text('project.archive'),
    });
    return askAndSend('archiving', question, () => projects().archiveItems(EntityUtils.getEntityIds(works)));
  },

  restore(this: void, works: Works): Promise<boolean> {
    const question = ConfirmDialog(text('restore.work.confirmRestore'), ProjectHelper.getEntityNames(works));
    return askAndSend('restore', question, () => projects().restoreItems(works));
  },

  erase: (works: Works): Promise<boolean> =>
    askAndSend('erase', ProjectHelper.askErase(works, 'work'), () => projects().eraseItems(works)),

  /** The question is about the documents: "no" copies too, and keeps the selection. */
  async duplicate(works: Works): Promise<boolean> {
    const ids = EntityUtils.getEntityIds(works);
    const options = { confirmLabel: text('confirm.yes'), cancelLabel: text('confirm.no'), canClose: true };
    try {
      await ConfirmDialog(text('confirmDuplicate.title'), text('confirmDuplicate.description'), options);
    } catch (reason) {
      if (reason === CANCEL_BUTTON_CLICKED_REASON) await projects().cloneItems(ids, false);
      return false;
    }
    return projects().cloneItems(ids, true);
  },
};
