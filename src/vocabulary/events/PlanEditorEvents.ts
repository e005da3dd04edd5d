import { eventTable } from '../eventTable';

/**
 * The plan editor. `onPlanStartLoading`: the plan's id; `onLoadError`: the failure; `onError`: a key or text to show;
 * `onSheetNameChanged`: {id, name}.
 */
export const PlanEditorEvents = eventTable('plan-editor', [
  'onStop',
  'onPlanStartLoading',
  'onStart',
  'onLoadError',
  'onError',
  'onPlanDeleted',
  'onPlanNameChanged',
  'onSettingsChanged',
  'onSheetNameChanged',
]);
