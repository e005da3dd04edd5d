/*
 * Works out from the mode, the archive and the user's rights which tools are on offer, and hands
 * the viewer a yes or no for each name. Nothing is kept between calls, so a change of mode or
 * rights shows only after another call.
 */
import { Acl } from '~/access/Acl';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Right } from '~/vocabulary/Right';
import { BindTaskMode } from './BindTaskMode';
import { EditorHelper } from './EditorHelper';
import { EditorState } from './EditorState';
import { Viewer } from './Viewer';

/** Offers the tools that the user may use on the open plan. In bind mode there is only one, and in the archive none. */
export function ViewerToolsAclUpdate(): void {
  if (EditorHelper.isEditorClosed()) return;
  const plan = EditorState.getCurrentPlan();
  const isBindMode = BindTaskMode.isBindMode();
  const isFree = !isBindMode && !AppStore.isRestoreMode();
  // Needs all the given rights on the open plan. Bind mode or the archive makes it false before a
  // right is looked up.
  const may = (...rights: Right[]) => isFree && rights.every((right) => Acl.hasAccessByEntity(right, plan ?? null));
  const canMeasure = may('plan.editor.measurement');
  const canAnnotate = may('annotation.create');
  const canPin = may('task.create', 'plan.editor.tasks');
  // One of the four is enough: task.deleteOwn alone brings select.
  const canRemove = (['task.delete', 'task.deleteOwn', 'annotation.delete', 'annotation.deleteOwn'] as const).some(
    (right) => may(right),
  );
  const visible: Readonly<Record<string, boolean>> = {
    anno: canAnnotate && may('plan.editor.annotations'),
    measure: canMeasure,
    'anno-mea-line': canMeasure && canAnnotate,
    'anno-mea-box': canMeasure && canAnnotate,
    'anno-mea-unit': canMeasure && canAnnotate && may('plan.update'),
    tasks: canPin,
    'simple-task': canPin,
    'clone-task': canPin,
    'bim-object': canPin,
    select: canRemove,
    'bind-task': isBindMode,
  };
  for (const [name, isVisible] of Object.entries(visible)) Viewer.visibleTool(name, isVisible);
}
