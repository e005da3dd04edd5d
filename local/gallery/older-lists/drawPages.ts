/*
 * Draws a list of tasks that is read in pages of 20 and listens to the events for created, updated
 * and deleted tasks. TaskPages supplies what the base list leaves open: how to read a page and how
 * a task becomes a row.
 */
import { showFailure } from '~/server/rest/failures/showFailure';
import type { Task } from '~/entities/task/Task';
import type { Elements } from '~/page-framework/dom/dom';
import { PaginatedListClass } from '~/page-framework/lists/PaginatedListClass';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { t } from '../t';
import { readTasks } from './readTasks';
import { type TaskRow, toRow } from './toRow';

class TaskPages extends PaginatedListClass<Task, TaskRow> {
  override createScopeItem(task: Task): TaskRow {
    return toRow(task);
  }

  override getItems(callback: (tasks?: Task[]) => void, limit: number, offset: number): void {
    // On failure the callback is still called, with no tasks, so the list is not left waiting for
    // an answer.
    readTasks(limit, offset).then(callback, (failure: unknown) => {
      showFailure(failure);
      callback();
    });
  }

  /**
   * The count is written after the base class has added the rows, so it includes them.
   */
  override addItems(tasks: readonly Task[]): void {
    super.addItems(tasks);
    this.content?.find('.sample-count').text(`${t('Показано', 'Shown')}: ${this.scope.items.length}`);
  }
}

/** A list that reads its rows from the server page by page, and anew whenever a task changes. */
export function drawPages(content: Elements): void {
  const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;
  const list = new TaskPages({ max: 20, updateEvsList: [onCreated, onUpdated, onDeleted] });
  list.prepareContent(content);
  list.onShow();
  list.updateList();
}
