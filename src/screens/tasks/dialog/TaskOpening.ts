import { makeObservable, observableRef } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Task } from '~/entities/task/Task';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import type { ItemChanges } from '~/vocabulary/payloads';
import { UnannouncedEdits } from './UnannouncedEdits';

/** One task in the dialog, until the user leaves it. */
export class TaskOpening {
  task: Task | null = null;
  isOwn = false;
  /** The sheet that the user has taken the task off. */
  formerSheetId?: string;
  readonly edits = new UnannouncedEdits();
  /** Events of the task that the dialog does not show yet. */
  readonly news: ItemChanges<'task'>[] = [];
  /** A save may fail only after this user has logged out. */
  readonly userId = CurrentUser.getUserId();
  readonly end = onEvents(ProjectTaskEvents.onUpdated, (changes) => {
    if (changes.id === this.taskId) this.news.push(changes);
  });

  constructor(readonly taskId: string) {
    makeObservable(this, { task: observableRef });
  }

  /** With the edits that the fields show already. */
  get editedTask(): Task | null {
    return this.task && this.edits.applyTo(this.task);
  }

  announce(news: readonly ItemChanges<'task'>[]): void {
    this.news.splice(0, news.length);
    for (const changes of news) this.edits.announce(changes);
  }
}
