import type {
  ForgeExtension,
  ForgeExtensionClass,
  ForgeModelDocument,
  ForgePosition,
  ForgeViewer,
} from '~/screens/forms/model-field/ForgeLibrary';
import type { SampleModel } from './ModelBox.ts';
import { paintBoxes, type Point, type View } from './paintBoxes.ts';
import { SampleControlGroup } from './sampleControls.ts';

export const GEOMETRY_LOADED_EVENT = 'geometryLoaded';

const DRAG_PX = 6;
/** The distance between the points at which the picture is searched for objects. */
const STEP_PX = 8;
const RADIANS_PER_PX = 0.01;
const START: View = { position: { x: 26, y: -24, z: 17 }, target: { x: 6, y: 4, z: 3 } };

/** Draws named boxes. They can be turned, clicked and highlighted. */
export class SampleViewer implements ForgeViewer {
  readonly canvas = document.createElement('canvas');
  readonly impl;
  readonly navigation;
  private readonly element = document.createElement('div');
  private readonly toolbar = new SampleControlGroup('sampleToolbar');
  private readonly extensions = new Map<string, ForgeExtension>();
  private readonly events = new EventTarget();
  private readonly resizes = new ResizeObserver(() => this.paint());
  private model: SampleModel = { role: '3d', boxes: [] };
  private selection: readonly number[] = [];
  private view = START;
  private findAt: (x: number, y: number) => number | undefined = () => undefined;

  constructor(
    readonly container: HTMLElement,
    private readonly settings: { extensions: string[] },
    private readonly known: ReadonlyMap<string, ForgeExtensionClass>,
  ) {
    this.impl = {
      selector: {
        setAggregateSelection: ([{ ids } = { ids: [] as readonly number[] }]: { ids: readonly number[] }[]) =>
          this.select(ids),
      },
      modelQueue: () => ({ getModels: () => [this.model] }),
    };
    this.navigation = {
      getTarget: () => this.view.target,
      getPosition: () => this.view.position,
      setView: (position: ForgePosition, target: ForgePosition) => {
        this.view = { position: position as Point, target: target as Point };
        this.paint();
      },
    };
  }

  start(): number {
    const { canvas, element, toolbar } = this;
    element.style.cssText =
      'position: absolute; inset: 0; overflow: hidden; background: linear-gradient(#dfe7ee, #fff)';
    canvas.style.cssText = 'width: 100%; height: 100%; touch-action: none';
    toolbar.element.style.cssText =
      'position: absolute; bottom: 16px; left: 50%; display: flex; translate: -50%; padding: 4px; border-radius: 8px; background: #2b3640; color: #fff';
    element.append(canvas, toolbar.element);
    this.container.append(element);
    this.followPointer();
    this.resizes.observe(element);
    for (const name of this.settings.extensions) this.loadExtension(name);
    for (const extension of this.extensions.values()) extension.onToolbarCreated?.(toolbar);
    return 0;
  }

  loadDocumentNode(_document: ForgeModelDocument, node: unknown): void {
    this.model = node as SampleModel;
    this.paint();
    setTimeout(() => this.events.dispatchEvent(new Event(GEOMETRY_LOADED_EVENT)));
  }

  addEventListener(event: string, listener: () => void): void {
    this.events.addEventListener(event, listener);
  }

  getSelection(): number[] {
    return [...this.selection];
  }

  getProperties(id: number, onRead: (properties: { dbId: number; name: string }) => void): void {
    const box = this.model.boxes.find(({ dbId }) => dbId === id);
    if (box) setTimeout(() => onRead(box));
  }

  loadExtension(name: string): void {
    const Extension = this.known.get(name);
    if (!Extension || this.extensions.has(name)) return;
    const extension = new Extension(this);
    this.extensions.set(name, extension);
    extension.load();
  }

  unloadExtension(name: string): void {
    const extension = this.extensions.get(name);
    this.extensions.delete(name);
    extension?.unload();
  }

  finish(): void {
    this.resizes.disconnect();
    this.element.remove();
  }

  private select(ids: readonly number[]): void {
    this.selection = ids;
    this.paint();
  }

  private followPointer(): void {
    const { canvas } = this;
    let from: PointerEvent | undefined;
    let hasTurned = false;
    canvas.addEventListener('pointerdown', (event) => {
      from = event;
      hasTurned = false;
      canvas.setPointerCapture(event.pointerId);
    });
    canvas.addEventListener('pointermove', (event) => {
      if (!from || (!hasTurned && Math.abs(event.clientX - from.clientX) < DRAG_PX)) return;
      hasTurned = true;
      this.turn((from.clientX - event.clientX) * RADIANS_PER_PX);
      from = event;
    });
    canvas.addEventListener('pointerup', () => (from = undefined));
    canvas.addEventListener('click', ({ offsetX, offsetY }) => {
      if (hasTurned) return;
      const found = this.findAt(offsetX, offsetY);
      this.select(found === undefined ? [] : [found]);
    });
  }

  private turn(angle: number): void {
    const { position, target } = this.view;
    const [x, y] = [position.x - target.x, position.y - target.y];
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    const turned = { ...position, x: target.x + x * cos - y * sin, y: target.y + x * sin + y * cos };
    this.view = { position: turned, target };
    this.paint();
  }

  private paint(): void {
    const { canvas, model, selection, view } = this;
    canvas.width = canvas.clientWidth;
    canvas.height = canvas.clientHeight;
    this.findAt = paintBoxes(canvas, model.boxes, view, new Set(selection));
    this.describePicture();
  }

  /** For journeys, which cannot see a canvas. */
  private describePicture(): void {
    const { canvas, model, selection, view } = this;
    const places = new Map<number, [x: number, y: number]>();
    for (let y = 0; y < canvas.height; y += STEP_PX) {
      for (let x = 0; x < canvas.width; x += STEP_PX) {
        const found = this.findAt(x, y);
        if (found !== undefined) places.set(found, [x, y]);
      }
    }
    const nameOf = (id: number) => model.boxes.find(({ dbId }) => dbId === id)!.name;
    Object.assign(canvas.dataset, {
      places: JSON.stringify(Object.fromEntries([...places].map(([id, place]) => [nameOf(id), place]))),
      camera: JSON.stringify(view.position),
      highlighted: selection.map(nameOf).join(';'),
    });
  }
}
