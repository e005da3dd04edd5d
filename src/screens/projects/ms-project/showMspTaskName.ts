import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import type { Elements } from '~/page-framework/dom/dom';

/** Tells the user whose comments or issues he sees. After a reload of the page, the tasks come a moment later. */
export function showMspTaskName(heading: Elements | undefined, taskId: string): void {
  heading?.text('');
  ProjectsLoading.waitProjectsLoad(() => {
    const { outlinePosition, name } = MspTasksCollection.getItemById(taskId) ?? {};
    heading?.text([outlinePosition, name].filter(Boolean).join(' '));
  });
}
