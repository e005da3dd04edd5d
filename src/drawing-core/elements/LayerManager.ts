import type { Engine } from '../engine/Engine';
import { STOPPED } from '../engine/ExternalCodes';
import { HoldOver } from '../engine/HoldOver';
import { LayerNames } from './LayerNames';

export interface Layer {
  name: string;
  lowerCaseName: string;
  visible: boolean;
}

/** One name, several, or null or undefined for all. */
type Names = string | readonly string[] | null | undefined;

function matcher(names: Names): (name: string) => boolean {
  if (names === null || names === undefined) return () => true;
  const wanted = new Set([names].flat().map(String));
  return (name) => wanted.has(name);
}

/** The visibility of layers, by group. A figure may name a layer that is not registered here. */
export class LayerManager {
  readonly CONST_UNDEFINED_LAYER = LayerNames.CONST_UNDEFINED_LAYER;
  readonly CONST_DEFAULT_GROUP_LAYER = LayerNames.CONST_DEFAULT_GROUP_LAYER;
  private readonly groups = new Map<string, Map<string, Layer>>();

  constructor(private readonly engine: Engine) {}

  addLayer(group: string, name: string): void {
    const layers = this.groups.get(String(group)) ?? new Map<string, Layer>();
    this.groups.set(String(group), layers);
    const key = String(name);
    if (!layers.has(key)) layers.set(key, { name: key, lowerCaseName: key.toLowerCase(), visible: true });
  }

  show(groups?: Names, names?: Names, done?: () => void): void {
    this.setVisible(true, groups, names, done);
  }

  hide(groups?: Names, names?: Names, done?: () => void): void {
    this.setVisible(false, groups, names, done);
  }

  /** Resolves when the layers are shown. Rejects if the engine is stopped before. */
  holderShow(groups?: Names, names?: Names): HoldOver {
    return this.changeVisible(true, groups, names);
  }

  holderHide(groups?: Names, names?: Names): HoldOver {
    return this.changeVisible(false, groups, names);
  }

  /** Changes only the layers' flags, not the visibility of their figures. */
  setLayersVisible(groups?: Names, names?: Names): void {
    for (const layer of this.find(groups, names)) layer.visible = true;
  }

  setLayersHidden(groups?: Names, names?: Names): void {
    for (const layer of this.find(groups, names)) layer.visible = false;
  }

  isLayerVisible(group: string, name: string): boolean {
    return this.groups.get(group)?.get(name)?.visible ?? false;
  }

  get(): ReadonlyMap<string, ReadonlyMap<string, Layer>> {
    return this.groups;
  }

  /** Forgets a layer, or without a name whole groups. */
  removeLayer(group?: string, name?: string): void {
    const isWanted = matcher(group);
    for (const [key, layers] of this.groups) {
      if (!isWanted(key)) continue;
      if (name) layers.delete(name);
      else this.groups.delete(key);
    }
  }

  /**
   * Despite its name, returns true if no layer has the state `isVisible`: pass false to ask whether all are visible.
   */
  isAllLayersInOneState(isVisible: boolean): boolean {
    return this.find().every((layer) => layer.visible !== isVisible);
  }

  private find(groups?: Names, names?: Names): Layer[] {
    const [isGroup, isName] = [matcher(groups), matcher(names)];
    return [...this.groups]
      .filter(([group]) => isGroup(group))
      .flatMap(([, layers]) => [...layers.values()].filter(({ name }) => isName(name)));
  }

  private changeVisible(isVisible: boolean, groups: Names, names: Names): HoldOver {
    const changed = new HoldOver();
    const [done, dropped] = [() => changed.resolve(), () => changed.reject(STOPPED)];
    this.setVisible(isVisible, groups, names, done, dropped);
    return changed;
  }

  private setVisible(isVisible: boolean, groups: Names, names: Names, done?: () => void, dropped?: () => void): void {
    for (const layer of this.find(groups, names)) layer.visible = isVisible;
    const [isGroup, isName] = [matcher(groups), matcher(names)];
    const { elements, drawing } = this.engine;
    let isChanged = false;
    let isSheetChanged = false;
    for (const [index, part] of elements.getElements().entries()) {
      if (!isGroup(part.propLayerGroup()) || !isName(part.propLayerNameFull())) continue;
      part.propVisible(isVisible);
      isChanged = true;
      isSheetChanged ||= index < elements.getSheetLength();
    }
    if (isSheetChanged) drawing.redraw(done, dropped);
    else if (isChanged) drawing.draw(done, dropped);
    else done?.();
  }
}
