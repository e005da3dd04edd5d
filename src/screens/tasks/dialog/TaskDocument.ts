import { action, observable, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ReportKind } from '~/entities/report/ReportKind';
import type { Task } from '~/entities/task/Task';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import { openReportCreator } from '../../documents/reports/creator/openReportCreator';
import type { ChosenReport } from '../../documents/reports/creator/ReportCreatorViewModel';
import { ReportUtils } from '../../documents/reports/creator/ReportUtils';
import { tellOfUnsent } from '../../documents/reports/creator/tellOfUnsent';

/** The user puts the number in its place. */
const NO_CODE = '***';

/** By the ids of their tasks. */
const running = observable.map<string, object>([], { deep: false });

/** Has a document made of one task. It arrives in the task's documents by the server's event. */
export const TaskDocument = {
  /** A precept asks for the repair, an act records it. */
  getReportTypes: ({ state }: Pick<Task, 'state'>): ReportKind[] => [
    state === TaskState.OPENED ? ReportKind.WORD : ReportKind.ACT,
  ],

  onClickDocument(task: Task | null): void {
    if (!task) return;
    openReportCreator({
      reportTypes: TaskDocument.getReportTypes(task),
      reportFormData: ReportUtils.createReportFormData(ReportUtils.getReportDateFromTask(task), task.code || NO_CODE),
      onApply: (report) => TaskDocument.generateDocument(task, report),
    });
  },

  /** A document of this task is being made. */
  isRunning: (id: string): boolean => running.has(id),

  /** The request may take a minute, and each one makes a document. */
  async generateDocument({ id, projectId }: Task, report: ChosenReport): Promise<void> {
    if (running.has(id)) return;
    const run = {};
    const end = action(() => running.get(id) === run && running.delete(id));
    const release = onEvents(CalverinEvents.onLogout, end);
    runInAction(() => running.set(id, run));
    const reports = DomainContextProvider.controllerByType(ObjectType.REPORT);
    void tellOfUnsent([ObjectType.TASK], id);
    const isSameUser = sameUser();
    try {
      await reports.createReport({ projectId, filters: { ids: [id] }, ...report }, id);
      if (!isSameUser()) return;
      const isAct = report.reportKind === ReportKind.ACT;
      notify('info', isAct ? 'project.remarks.act-as-attach' : 'project.remarks.precept-as-attach');
    } catch (failure) {
      if (isSameUser()) showFailure(failure);
    } finally {
      release();
      end();
    }
  },
};
