import type { ColorValue } from '~/drawing-core/engine/colorToStr';
import type { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { SheetManifest } from '~/drawing-core/sheet/SheetManifest';
import type { BatchEntry } from '../batches/BatchRunner';
import type { CafmEngine } from '../engine/CafmEngine';
import type { MarkRecord } from '../marks/Mark';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import type { LabelSpecification } from '../objects/LabelSpecification';
import type { ObjectProperty } from '../objects/readProperties';
import type { ThemeOptions } from '../themes/ObjectTheme';
import type { CursorPictureParams } from '../tools/CursorPicture';
import type { CursorMode } from './CURSOR_TOOLS';

/** The items one by one, or as a single list. */
export type Listed<Item> = readonly Item[] | readonly [items: readonly Item[]];

/** A mark as hosts store it. `item`, and any further member, stays with the mark while it is on the drawing. */
export type ShapeRecord = MarkRecord & { item?: unknown };

export interface HostOptions {
  /** The id of the element, if the options are the only argument of `initViewer`. */
  id?: string;
  /** As in CSS. */
  width?: string;
  height?: string;
  /** The drawing that is loaded at the start. */
  documentUrl?: string;
  /** Receives the pictures of `SendPng`. */
  imageSendingUrl?: string;
}

export interface ProportionalTheme {
  /** The id of an object. */
  object: string;
  /** A record with the same `_id` in several entries is one theme. */
  themes: readonly (ThemeOptions & { _id?: string | number })[];
}

export interface BackgroundColor {
  color: ColorValue;
  objects: readonly string[];
}

export interface ObjectLabel extends LabelSpecification {
  /** The id of the object that is labelled. */
  ObjectID: string;
}

type BatchStatus = 'success' | 'error';

export interface CommandReport {
  methodName: string;
  status: BatchStatus;
  args: readonly unknown[];
  result: unknown;
}

export interface BatchReport {
  status: BatchStatus;
  message: string;
  /** One for each command that ended, in order. */
  commandResults: readonly unknown[];
}

/** What the viewer calls. Hosts set these members on the element that `initViewer` returned, or on `cafm.events`. */
export interface HostHandlers {
  OnError(code: number, message: string): void;
  /** The objects and marks that were just selected. */
  OnSelect(ids: readonly string[]): void;
  OnDeselect(ids: readonly string[]): void;
  /** Another object, or none, is under the pointer. */
  OnOver(id: string | null): void;
  /** The point is in units of the drawing. */
  OnClickObject(id: string, x: number, y: number): void;
  OnDblClickObject(id: string): void;
  onDocumentLoadComplete(isLoaded: boolean): void;
  /** After every load, also one of further layers or objects. */
  onDocumentRenderComplete(): void;
  OnLabelsLoaded(): void;
  onLabelEditEnd(figureId: string, scale: number, x: number, y: number, background: string, opacity: number): void;
  onShapeEditEnd(shape?: ShapeRecord): void;
  /** A mark is on the drawing, whether the user drew it or the host added it. */
  onShapeCreate(shape: ShapeRecord): void;
  onCommandExecutionComplete(report: CommandReport): void;
  onBatchExecutionComplete(report: BatchReport): void;
}

export interface DrawingOperations {
  /**
   * Loads the drawing of a folder, or of a manifest's address, with the given layers and groups or with all. Settles
   * when it is drawn. Rejects with a code and a message if files are missing, or if the load is stopped.
   */
  LoadDrawing(url: string, layers?: readonly string[] | null, groups?: readonly string[] | null): HoldOver;
  PrintDrawing(): void;
  /** A data URL of the picture on the screen. */
  SaveToPng(): string | undefined;
  SendPng(id: string | number, reportID?: string | number): HoldOver | undefined;
}

export interface LayerOperations {
  GetLayers(): string[];
  GetGroupsNames(): string[];
  IsLoaded(layer: string): boolean;
  LoadLayers(...names: Listed<string>): HoldOver;
  UnLoadLayers(...names: Listed<string>): HoldOver;
  LoadAllLayers(): HoldOver;
  UnLoadAllLayers(): HoldOver;
}

export interface ObjectOperations {
  GetObjectsIds(): string[];
  LoadObjects(objectIds?: readonly string[], groups?: readonly string[]): HoldOver;
  UnLoadObjects(objectIds?: readonly string[], groups?: readonly string[]): HoldOver;
  LoadAllObjects(): HoldOver;
  UnLoadAllObjects(): HoldOver;
  GetObjectsProperties(objectIds: readonly string[]): { id: string; properties?: readonly ObjectProperty[] }[];
  AddObjects(...shapes: Listed<ShapeRecord>): HoldOver;
  ClearObjects(...ids: Listed<string>): HoldOver;
}

export interface SelectionOperations {
  /** The ids of the selected objects and marks. */
  GetSelected(): string[];
  ClearSelection(): void;
  SelectObjects(objectIds: readonly string[]): void;
}

export interface ZoomOperations {
  /** In percent, added to the zoom. */
  ZoomIn(step: number | string): HoldOver;
  ZoomOut(step: number | string): HoldOver;
  ZoomExtents(): HoldOver;
  ZoomObjects(objectIds: readonly string[]): HoldOver;
  ShowZoomPanel(isVisible?: boolean): boolean;
}

export interface ThemeOperations {
  /** The themes' `objects` are ids of objects, not of figures. */
  ThemeObjects(...themes: Listed<ThemeOptions>): HoldOver;
  ThemeObjectsProportional(...entries: Listed<ProportionalTheme>): HoldOver;
  ClearThemes(objectIds: readonly string[]): HoldOver;
  ClearAllThemes(): HoldOver;
  SetBackgroundColor(...entries: Listed<BackgroundColor>): HoldOver;
}

export interface LabelOperations {
  UpdateLabels(...labels: Listed<ObjectLabel>): HoldOver;
  ClearLabels(...objectIds: Listed<string>): HoldOver;
  ClearAllLabels(): HoldOver;
}

export interface ShapeOperations {
  AddShapes(...shapes: Listed<ShapeRecord>): HoldOver;
  ClearShapes(...ids: Listed<string>): HoldOver;
  GetAllShapes(): ShapeRecord[];
  /** Selects all marks if no ids are given. */
  SelectShapes(ids?: readonly string[]): void;
}

export interface BatchOperations {
  /** Lets a batch pause. */
  wait(ms?: number): HoldOver;
  getCurrentBatchCommand(): object | undefined;
  /** Takes the commands also as JSON text. */
  ExecuteBatch(commands: string | readonly BatchEntry[], delayMs?: number): void;
}

export interface ViewerOperations {
  /** The engine's public API, and the registry of its components. */
  readonly fenPoint: CafmEngine['api'];
  /** Numbers are pixels. */
  resize(width: number | string, height: number | string): HoldOver;
  /** Selects the user's tool. "DrawImage" needs an `imageUrl`, "Select" can show one under the pointer. */
  CursorMode(mode: CursorMode, params?: CursorPictureParams): void;
}

/** The operations that hosts find both on `cafm` and on the element that `initViewer` returned. */
export interface HostOperations
  extends
    ViewerOperations,
    DrawingOperations,
    LayerOperations,
    ObjectOperations,
    SelectionOperations,
    ZoomOperations,
    ThemeOperations,
    LabelOperations,
    ShapeOperations,
    BatchOperations {}

/** The element in which the viewer runs. */
export type ViewerElement = HTMLElement & HostOperations & Partial<HostHandlers>;

/** Finds the figures of objects, and the objects of figures. Several figures can belong to one object. */
export interface HostHelpers {
  convertToArray<Item>(given: Listed<Item>): readonly Item[];
  /** A field of each layer, group or object of the drawing. */
  getManifestList(key: 'layers' | 'groups' | 'objects', field?: 'name' | 'id'): string[];
  getFiguresIdsFromObjIds(objectIds: readonly string[]): string[];
  getFiguresFromObjIds(objectIds: readonly string[], visit?: (figure: CafmObjectClass) => void): CafmObjectClass[];
  /** Also takes the ids of marks, which come back as they are. */
  getObjIdsFromFiguresIds(ids: readonly string[]): string[];
  getObjFromFigures(figures: readonly BasePartClass[]): BasePartClass[];
  getAllObjects(visit?: (figure: CafmObjectClass) => void): CafmObjectClass[];
  filterFiguresByGroups(figures?: readonly CafmObjectClass[], groups?: readonly unknown[]): CafmObjectClass[];
}

/** The steps that every load of layers or objects ends with. */
export interface HostInternals {
  setDataToObjects(objects: SheetManifest['objects']): void;
  setDataToLayerManager(layers: SheetManifest['layers']): void;
  updateViewOfObjects(objectIds: readonly string[], groups: readonly string[]): void;
  /** Shows or hides the given objects and those of the given groups, or all if neither is given. */
  setObjectsVisible(isVisible: boolean, objectIds?: readonly string[], groups?: readonly string[]): HoldOver;
}

/** The CAFM viewer as its hosts see it. */
export interface CafmHost extends HostOperations {
  /** The options of the last `initViewer`. */
  options: HostOptions;
  readonly events: HostHandlers;
  readonly helpers: HostHelpers;
  readonly internal: HostInternals;
  /** Starts the viewer in an element. Returns undefined if there is none. */
  readonly initViewer: (target: HTMLElement | string | HostOptions, options?: HostOptions) => ViewerElement | undefined;
  /** Copies the operations to an object, whose handlers are then called, too. */
  readonly wrapMethods: (target: object) => void;
}
