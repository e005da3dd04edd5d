import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import { HostEvents } from '~/drawing-core/engine/HostEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { CafmEngine } from '../engine/CafmEngine';
import { CafmHostEvents } from '../engine/CafmHostEvents';
import { isMark } from '../marks/Mark';
import { TextGroupClass } from '../objects/TextGroupClass';
import type { CafmHost } from './CafmHost';
import { getObjectId } from './getObjectId';

/** Calls the host's handlers for what happens in the engine. */
export function followEngine({ events, helpers }: CafmHost, { api, bus }: CafmEngine): void {
  let selected: readonly string[] = [];
  let hovered: string | null = null;

  /** The object that a tap means: with the select tool the lowest of a pile, with the edit tool what is edited. */
  function findTapped(): string | undefined {
    if (api.isScenarioSelect()) return getObjectId(helpers.getObjFromFigures(api.getElementsByMousePos())[0]);
    if (!api.isScenarioEdit()) return undefined;
    const edited: BasePartClass[] = [];
    api.processDynamicElements((figure) => figure.isAccessEdit() && edited.push(figure));
    const last = edited.at(-1);
    return last instanceof TextGroupClass ? last.getObjectId() : getObjectId(last);
  }

  api.on(HostEvents.selectionChanged, () => {
    const before = selected;
    selected = api.getSelectedElementsIds() ?? [];
    const left = before.filter((id) => !selected.includes(id));
    const joined = selected.filter((id) => !before.includes(id));
    if (left.length) events.OnDeselect(helpers.getObjIdsFromFiguresIds(left));
    if (joined.length) events.OnSelect(helpers.getObjIdsFromFiguresIds(joined));
  });

  // The engine has dropped the selection silently. The same figure, selected in the next run, is new to the host.
  api.on(HostEvents.stop, () => {
    selected = [];
  });

  // The drawing has gone, and the engine does not tell that nothing is under the pointer any more.
  bus.on(EngineEvents.loader.stopped, () => {
    if (hovered === null) return;
    hovered = null;
    // Later, because a callback of the host that throws must not stop the engine from stopping.
    queueMicrotask(() => events.OnOver(null));
  });

  api.on(HostEvents.tapEnd, () => {
    const id = findTapped();
    const { x, y } = api.getCanvasMousePos();
    if (id !== undefined) events.OnClickObject(id, x, y);
  });

  api.on(HostEvents.dblTap, () => {
    const id = findTapped();
    if (id !== undefined) events.OnDblClickObject(id);
  });

  api.on(HostEvents.hovered, (figures) => {
    const id = getObjectId(helpers.getObjFromFigures(figures)[0]) ?? null;
    if (id === hovered) return;
    hovered = id;
    events.OnOver(id);
  });

  api.on(CafmHostEvents.editingEnded, (figure) => {
    if (!(figure instanceof TextGroupClass))
      return events.onShapeEditEnd(isMark(figure) ? figure.getStruct() : undefined);
    const { scale, pos, background, opacity } = figure.getStruct();
    events.onLabelEditEnd(figure.data().toFigId, scale, pos.x, pos.y, background, opacity);
  });

  api.on(CafmHostEvents.markAdded, (figure) => {
    if (isMark(figure)) events.onShapeCreate(figure.getStruct());
  });
}
