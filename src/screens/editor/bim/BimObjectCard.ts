/*
 * Fills the card that comes up for an object of the building and wires its buttons. A tooltip
 * event leads to show(), which writes the object into the tip's scope and starts a count of its
 * tasks. The taps read the id from that same scope when they happen, so they act on the object
 * shown last.
 */
import { followEvents } from '~/kernel/base/followEvents';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { Acl } from '~/access/Acl';
import type { Engine } from '~/drawing-core/engine/Engine';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import type { BimObjectTaskToolClass } from '~/viewer/tasks/BimObjectTaskToolClass';
import { TL_CONST } from '~/viewer/tasks/TL_CONST';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { BindTaskMode } from '../BindTaskMode';
import { EditorState } from '../EditorState';
import { SheetTip } from '../pins/SheetTip';

const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;

/** The card of a tapped object of the building: its name, how many tasks are about it, and the way to both. */
export class BimObjectCardClass {
  private readonly tip = new SheetTip({ id: '', title: '', tasksCount: '' as number | string, canPin: false }, () =>
    Templater.get('editor/hover-bim-object')!,
  );
  private readonly reads = latestOnly();

  /**
   * To be called once for an engine, as BimObjects does with its `hosted` set: nothing here takes
   * the listeners off again.
   */
  install(engine: Engine): void {
    const { api, tools } = engine;
    const { element, scope } = this.tip;
    this.tip.install(engine, 'objects');
    api.on(HostEvents.tooltipDraw, (figure) => {
      // The event is not limited to objects of the building; figures with a `task` are left out.
      if (!('task' in figure)) this.show(figure as { id: string; name?: string });
    });
    onTap(element, 'do-open-object', () => RouteCommander.setKey({ 'bim-object': 'bim-object', bObj: scope.id }));
    onTap(element, 'do-create-bim-task', () => {
      (tools.getTool(TL_CONST.BIM_OBJECT) as BimObjectTaskToolClass).setBimObjectId(scope.id);
      api.selectTool(TL_CONST.BIM_OBJECT);
    });
    // A hidden card needs no count, as show() starts one anyway.
    followEvents([onCreated, onUpdated, onDeleted], () => element.is(':visible') && this.countTasks());
  }

  private show({ id, name = '' }: { id: string; name?: string }): void {
    // Changes the scope in place, since the tip holds this very object. The empty count keeps the
    // former object's number from standing under the new name, and `canPin` is worked out again
    // because the mode may have changed.
    Object.assign(this.tip.scope, {
      id,
      title: name,
      tasksCount: '',
      canPin:
        !BindTaskMode.isBindMode() &&
        Acl.hasAccessByEntity('task.create') &&
        Acl.hasAccessByEntity('plan.editor.tasks'),
    });
    void this.countTasks();
  }

  private async countTasks(): Promise<void> {
    // If door 1 is tapped and then door 2, and the answer for 1 comes last, its check is false and
    // door 2 keeps its own count.
    const isNewest = this.reads.next();
    const conditions = new SpecificationBuilder().field('objectId').equals(this.tip.scope.id).asSpecification();
    // Limits the count to the open plan, as a copied plan has objects with the same ids.
    const path = PathUtils.getEntityPath(EditorState.getCurrentPlan());
    try {
      const tasks = await DomainContextProvider.queryByType(ObjectType.TASK).findWhereWithParentPath(path, conditions);
      if (isNewest()) this.tip.scope.tasksCount = tasks.length;
    } catch (failure) {
      // The count then stays as it was: empty after a new tap, or the former number after a task
      // event.
      logFailure("an object's tasks could not be counted", failure);
    }
  }
}

export const BimObjectCard = new BimObjectCardClass();
