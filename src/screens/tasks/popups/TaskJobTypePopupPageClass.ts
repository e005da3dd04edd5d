import { notify } from '~/kernel/ports/notify';
import { JobTypeTreeListClass, type PickedJobType } from './JobTypeTreeListClass';
import { type OnPicked, PickPopupPageClass } from './PickPopupPageClass';

/** Asks for the kind of work of a task. The task's contract decides what there is to choose from. */
export class TaskJobTypePopupPageClass extends PickPopupPageClass<PickedJobType> {
  private readonly list: JobTypeTreeListClass;

  constructor(list = new JobTypeTreeListClass()) {
    super('task-job-type-popup', 82, 'job-types.title', list);
    this.list = list;
    list.onListUpdated(() => this.showPlace());
    list.onChooseJobType(() => this.choose());
  }

  show(callback: OnPicked<PickedJobType>, { contractId }: { contractId?: string | null }): void {
    if (this.shown) return;
    if (!contractId) {
      notify('error', 'job-types.requireContract');
      return;
    }
    this.list.setParentId(contractId);
    this.open(callback);
  }
}
