import { busEvent, eventTable } from '../../eventTable';

/** What the plan editor's page does with its view. */
export const EditorViewEvents = eventTable('editor-view', {
  /** The user leaves a plan that is still loading. */
  abortPlanLoading: busEvent(),
  /** The page is about to zoom to a task, or the user has just placed it. Its layer may be hidden. */
  beforeSetViewToTask: busEvent<[taskId: string]>(),
  /** The page has zoomed to a task. */
  setViewToTask: busEvent<[taskId: string]>(),
});
