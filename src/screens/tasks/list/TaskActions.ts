import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { Task } from '~/entities/task/Task';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { confirmedAction } from '~/components/dialogs/confirm/confirmedAction';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

type Tasks = readonly Task[];

const text = translate.getTranslate;
const controller = () => DomainContextProvider.controllerByType(ObjectType.TASK);

/** Shows why the action is impossible. `key` is empty if it is possible. */
function refuse(key: string): boolean {
  if (key) notify('error', key);
  return Boolean(key);
}

/** Each action asks the user, sends the request, and returns true when the tasks have changed. */
export const TaskActions = {
  archive: (tasks: Tasks): Promise<boolean> =>
    confirmedAction({
      question: {
        title: words.text('issueDialog.confirm.title'),
        // Many issues have the same title.
        message: tasks.map(({ code, title }) => [code, title].filter(Boolean).join(' ')).join(',\n'),
        confirmLabel: text('confirmRemove.archive'),
        cancelLabel: text('confirmRemove.cancel'),
        isAlert: true,
      },
      run: () => controller().archiveTasks(EntityUtils.getEntityIds(tasks)),
    }),

  async restore(tasks: Tasks): Promise<boolean> {
    if (refuse(await ProjectHelper.asyncRestoreError(tasks, 'task'))) return false;
    return confirmedAction({
      question: { title: text('restore.task.confirmRestore'), message: ProjectHelper.getEntityNames(tasks) },
      run: () => controller().restoreTasks(tasks),
    });
  },

  erase: (tasks: Tasks): Promise<boolean> =>
    confirmedAction({
      right: () => !refuse(ProjectHelper.checkEraseError(tasks, 'task')),
      question: () => ProjectHelper.askErase(tasks, 'task'),
      run: () => controller().eraseTasks(tasks),
    }),
};

export type TaskActionKind = keyof typeof TaskActions;
