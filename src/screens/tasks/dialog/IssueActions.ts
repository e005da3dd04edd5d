import { translate } from '~/i18n/translate';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectTasks } from '~/offline-store/collections/ProjectTasks';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ObjectType } from '~/vocabulary/ObjectType';
import { fillFromNormative } from '../fields/fillFromNormative';
import { words as listWords } from '../list/words';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { words } from './words';

/** What the user can do with the task in the dialog, apart from typing into its fields. */
export const IssueActions = {
  onClickImportant: (dialog: IssueDialogViewModel): Promise<boolean> =>
    dialog.updateTask({ important: !dialog.taskFields.important }),

  onClickFavorites: (dialog: IssueDialogViewModel): Promise<void> =>
    dialog.favorite.toggle(words.key('issueDialog.error.update')),

  async onClickRemove(dialog: IssueDialogViewModel): Promise<void> {
    const { task } = dialog;
    if (!task) return;
    const isSent = await confirmedAction({
      right: () => dialog.rights.canDeleteTask,
      refused: words.key('edit-task.noAccessRemove'),
      question: {
        title: listWords.text('issueDialog.confirm.title'),
        confirmLabel: translate.getTranslate('confirmRemove.archive'),
        cancelLabel: translate.getTranslate('confirmRemove.cancel'),
        isAlert: true,
      },
      run: () =>
        // A phone keeps this change over a restart, and takes the task out of its lists at once.
        Helper.isNative
          ? DomainContextProvider.controllerByType(ObjectType.TASK).archiveTasks([task.id])
          : ProjectTasks.sendRemoveTask(task.id),
    });
    if (isSent && dialog.task?.id === task.id) dialog.close();
  },

  /** Takes over the texts of the one chosen clause. An organisation may have them added to the task's own. */
  async onApplyNormative(dialog: IssueDialogViewModel, ids: readonly string[]): Promise<void> {
    const { task, taskFields: former } = dialog;
    if (ids.length !== 1) return;
    await tryAction(async () => {
      const normative = await DomainContextProvider.queryByType(ObjectType.NORMATIVE).getById(ids[0]);
      if (!normative || dialog.task?.id !== task?.id) return;
      const texts = fillFromNormative(normative);
      const { appendNormativeTitle, appendNormativeDescription } = AppConfig.features;
      const { title, description } = dialog.taskFields;
      // What was typed since the clause was chosen stays.
      if (appendNormativeTitle) texts.title = `${title && `${title}\n`}${texts.title}`;
      else if (title !== former.title) texts.title = title;
      if (appendNormativeDescription) texts.description = `${description && `${description}\n`}${texts.description}`;
      else if (description !== former.description) texts.description = description;
      await dialog.updateTask(texts);
    });
  },

  onRemoveNormative: (dialog: IssueDialogViewModel): Promise<boolean> =>
    dialog.updateTask({ docURL: '', docTitle: '', docDescription: '', docNumber: '', docContent: '' }),
};
