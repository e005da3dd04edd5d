import { busEvent, eventTable } from '../../eventTable';

export const PlanEditorEvents = eventTable('plan-editor', {
  onStop: busEvent(),
  onPlanStartLoading: busEvent<[planId: string]>(),
  onStart: busEvent(),
  onLoadError: busEvent<[failure: unknown]>(),
  /** To be shown to the user: a text, its key, or the failure of `onLoadError`. */
  onError: busEvent<[failure: unknown]>(),
  onPlanDeleted: busEvent(),
  onPlanNameChanged: busEvent(),
  onSettingsChanged: busEvent(),
  onSheetNameChanged: busEvent<[sheet: { id: string; name: string }]>(),
});
