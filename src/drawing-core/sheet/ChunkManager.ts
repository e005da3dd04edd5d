import { ImageLoader } from '~/kernel/images/ImageLoader';
import { LayerNames } from '../elements/LayerNames';
import type { Engine } from '../engine/Engine';
import { inSlices } from '../engine/inSlices';
import type { BasePartClass } from '../parts/BasePartClass';
import type { ImageFigureData } from '../parts/FigureData';
import type { PartClass, PartParams } from '../parts/PartClass';
import { NameTable } from './NameTable';
import type { ChunkRecord, ObjectRecord, SheetManifest } from './SheetManifest';
import { usualSheetRules } from './SheetRules';

export const ChunkCodes = { OK: 0, NO_IMAGE: 53, UNKNOWN_CHUNK: 117 } as const;

export interface ChunkOptions {
  url: string;
  loadObjectChunk: boolean;
  loadObjectChunkFirst: boolean;
  canCreateElements: boolean;
}

/** The parts of one chunk in their order; a picture that is still loading leaves a gap. */
type Figures = (BasePartClass | undefined)[];
type Report = (code: number, message?: string) => void;
/** In some manifests, names are numbers. Hosts get and pass them as they stand. */
type Names = readonly (string | number)[] | null;

const DRAWINGS = 'drawings';
const OBJECTS = 'objects';
/** The time is checked only after this many figures: reading the clock takes longer than making one. */
const FIGURES_PER_STEP = 50;

/** The names under which the classes of a sheet's figures are registered. */
const PARTS = { path: 'figure', text: 'text', image: 'image', object: 'defObject' } as const;

const indexOf = (names: unknown) =>
  new Map<string, number>(Array.isArray(names) ? names.map((name, index) => [String(name), index]) : []);
const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;
const isFilled = (record: object | undefined) => Boolean(record && Object.keys(record).length);

/** Knows what the loaded sheet consists of, and makes the figures out of its chunks. */
export class ChunkManager {
  readonly TYPE_DRAWN = DRAWINGS;
  readonly TYPE_OBJECT = OBJECTS;
  private readonly layers = new NameTable();
  private readonly groups = new NameTable();
  private readonly objects = new NameTable();
  private drawingSlots = new Map<string, number>();
  private objectSlots = new Map<string, number>();
  private drawings: Figures[] = [];
  private objectFigures: Figures[] = [];
  private readonly loadedLayers = new Set<string>();
  /** The loaded layers by number. */
  private readonly layerNumbers = new Map<string, string>();
  private readonly loadedGroups = new Set<string>();
  private readonly loadedObjects = new Set<string>();
  private drawingCount = 0;
  /** The objects that were handed over last. */
  private objectParts: ReadonlySet<BasePartClass> = new Set();
  private awaitingImages: (() => void)[] = [];
  private options: ChunkOptions = {
    url: '',
    loadObjectChunk: true,
    loadObjectChunkFirst: true,
    canCreateElements: true,
  };
  private readonly images: ImageLoader;
  /** Aborts the work on a sheet when it is dropped. */
  private sheet = new AbortController();
  /** Chunks are processed one at a time, so that their slices leave time for the user's gestures. */
  private work = Promise.resolve();
  private readonly logger;

  constructor(private readonly engine: Engine) {
    this.logger = engine.log('chunk-manager');
    this.images = new ImageLoader({ name: 'canvas', cacheModule: engine.profile.sheets?.cache });
  }

  setPathFigureClass(partClass: PartClass): void {
    this.engine.parts.define(PARTS.path, partClass);
  }

  setTextFigureClass(partClass: PartClass): void {
    this.engine.parts.define(PARTS.text, partClass);
  }

  setImageFigureClass(partClass: PartClass): void {
    this.engine.parts.define(PARTS.image, partClass);
  }

  setObjectFigureClass(partClass: PartClass): void {
    this.engine.parts.define(PARTS.object, partClass);
  }

  setOptions({ url, loadObjectChunk, loadObjectChunkFirst, canCreateElements }: ChunkOptions): void {
    this.options = { url, loadObjectChunk, loadObjectChunkFirst, canCreateElements };
  }

  isManifestCorrect(manifest: unknown): manifest is SheetManifest {
    return Boolean((manifest as SheetManifest | null)?.formats?.html5);
  }

  processManifest(manifest: SheetManifest): SheetManifest {
    const { html5 } = manifest.formats;
    this.dropData();
    this.layers.fill(manifest.layers);
    this.groups.fill(manifest.groups);
    this.objects.fill(manifest.objects, 'id');
    this.drawingSlots = indexOf(html5['drawing-chunks']);
    this.objectSlots = indexOf(this.options.loadObjectChunk ? html5['object-chunks'] : []);
    return manifest;
  }

  getAllChunks(_manifest?: SheetManifest): string[] {
    this.registerLayers();
    return [...this.drawingSlots.keys(), ...this.objectSlots.keys()];
  }

  /** Returns the files that hold these layers, groups and objects; none if no names are given. */
  processChunks(manifest: SheetManifest, layers?: Names, groups?: Names, objectIds?: Names): string[] {
    const choose = (
      slots: ReadonlyMap<string, number>,
      map: SheetManifest['object-chunks-to-groups'],
      { nameToIndex }: NameTable,
      names: Names | undefined,
      loaded: Set<string>,
    ): string[] => {
      if (!names?.length || !isFilled(map)) return [];
      for (const name of names) loaded.add(String(name));
      const wanted = new Set(names.map((name) => nameToIndex.get(String(name))));
      return [...slots.keys()].filter((file) => map![file]?.some((number) => wanted.has(String(number))));
    };
    this.registerLayers((layers ?? []).map(String));
    this.loadedLayers.add(LayerNames.CONST_UNDEFINED_LAYER);
    const { 'drawing-chunks-to-layers-map': byLayer, 'object-chunks-to-groups': byGroup } = manifest;
    const byObject = manifest['object-chunks-to-objects-map'];
    // `objectSlots` is empty when object chunks are not loaded.
    return [
      ...new Set([
        ...choose(this.drawingSlots, byLayer, this.layers, layers, this.loadedLayers),
        ...choose(this.objectSlots, byGroup, this.groups, groups, this.loadedGroups),
        ...choose(this.objectSlots, byObject, this.objects, objectIds, this.loadedObjects),
      ]),
    ];
  }

  getTypeByFileName(name: string): typeof DRAWINGS | typeof OBJECTS {
    return name.startsWith('drawing') ? DRAWINGS : OBJECTS;
  }

  getLayerNameByIndex(index: number | string): string | undefined {
    return this.layers.indexToName.get(String(index));
  }

  getLayersNames(): string[] {
    return [...this.loadedLayers];
  }

  getLayersNamesIndexes(): ReadonlyMap<string, string> {
    return this.layerNumbers;
  }

  getGroupsNames(): string[] {
    return [...this.loadedGroups];
  }

  getObjectIdsNames(): string[] {
    return [...this.loadedObjects];
  }

  /**
   * Creates the figures of a chunk, replacing its earlier ones. Calls `report` at the end, and again for each picture
   * that fails later.
   */
  async addLoadedChunk(name: string, records: readonly ChunkRecord[], report: Report): Promise<void> {
    const isObjects = !this.drawingSlots.has(name);
    const slot = (isObjects ? this.objectSlots : this.drawingSlots).get(name);
    if (slot === undefined) return report(ChunkCodes.UNKNOWN_CHUNK, name);
    const figures: Figures = [];
    (isObjects ? this.objectFigures : this.drawings)[slot] = figures;

    const { signal } = this.sheet;
    this.work = this.work
      .then(() => inSlices(this.build(records, isObjects, figures, report), signal))
      .catch((failure: unknown) => {
        if (!signal.aborted) this.logger.error('a chunk is broken', name, failure);
      });
    await this.work;
    if (!signal.aborted) report(ChunkCodes.OK);
  }

  /** All figures in the order of their chunks, whatever the order in which these arrived. */
  getProcessedFigures(): BasePartClass[] {
    // Many times faster than `flat`.
    const join = (lists: Figures[]) => ([] as Figures).concat(...lists).filter((part) => part !== undefined);
    const drawings = join(this.drawings);
    const objects = join(this.objectFigures);
    this.drawingCount = drawings.length;
    this.objectParts = new Set(objects);
    return this.options.loadObjectChunkFirst ? objects.concat(drawings) : drawings.concat(objects);
  }

  /** Calls back when no picture is loading any more. The progress is told to the last caller only. */
  waitImageLoader(onProgress: (percent: number) => void, onAllLoaded: () => void): void {
    if (!this.images.isLoading()) return onAllLoaded();
    this.awaitingImages.push(onAllLoaded);
    this.images.setProcessors({
      onProgress,
      onAllLoaded: () => {
        const { awaitingImages } = this;
        this.dropOnAllImagesLoaded();
        for (const done of awaitingImages) done();
      },
    });
  }

  /** Also drops `onProgress`, which would otherwise be called in the middle of the next load. */
  dropOnAllImagesLoaded(): void {
    this.awaitingImages = [];
    this.images.dropProcessors({ onAllLoaded: true, onProgress: true });
  }

  /** The index of the first object among the engine's figures. */
  getPosStartObjects(): number {
    return this.options.loadObjectChunkFirst ? 0 : this.drawingCount;
  }

  /** The index of the last object. Without objects, it is one less than `getPosStartObjects()`. */
  getPosEndObjects(): number {
    return this.getPosStartObjects() + this.objectParts.size - 1;
  }

  /** Visits the objects until `visit` returns false. Marks may lie between them. */
  processObjects(visit: (part: BasePartClass) => unknown): void {
    const objects = this.engine.elements.getElements().filter((part) => this.objectParts.has(part));
    objects.every((part) => visit(part) !== false);
  }

  dropData(): void {
    const { api } = this.engine;
    this.sheet.abort();
    this.sheet = new AbortController();
    api.dropElements();
    api.clearSelection();
    api.hoverElements();
    this.images.abort();
    this.dropObjects();
    this.dropDrawings();
    for (const names of [this.layers, this.groups, this.objects]) names.fill([]);
    this.drawingCount = 0;
    this.objectParts = new Set();
  }

  /** Forgets layers, or without names all drawings. */
  dropDrawings(names?: Names): void {
    if (!names) {
      this.drawings = [];
      this.loadedLayers.clear();
      this.layerNumbers.clear();
      return;
    }
    for (const name of names.map(String)) {
      this.loadedLayers.delete(name);
      this.layerNumbers.delete(this.layers.nameToIndex.get(name) ?? '');
    }
  }

  dropObjects(objectIds?: Names, groups?: Names): void {
    if (!objectIds && !groups) this.objectFigures = [];
    for (const name of groups ?? [...this.loadedGroups]) this.loadedGroups.delete(String(name));
    for (const id of objectIds ?? [...this.loadedObjects]) this.loadedObjects.delete(String(id));
  }

  private registerLayers(asked?: readonly string[]): void {
    const { registersAllLayers } = this.engine.profile.sheets ?? usualSheetRules;
    for (const [index, name] of this.layers.indexToName) {
      if (asked && !registersAllLayers && !asked.includes(name)) continue;
      this.loadedLayers.add(name);
      this.layerNumbers.set(index, name);
    }
  }

  private *build(
    records: readonly ChunkRecord[],
    isObjects: boolean,
    figures: Figures,
    report: Report,
  ): Generator<void, void> {
    const layerGroup = isObjects ? OBJECTS : DRAWINGS;
    for (const record of records) {
      if (!isRecord(record)) continue;
      if ('figures' in record && Array.isArray(record.figures)) {
        const layerName = String(record.layerName ?? '');
        const params = { layerGroup, layerName, hover: false, isNamedLate: true };
        for (const figure of record.figures as unknown[]) {
          this.add(figure, params, figures, report);
          if (figures.length % FIGURES_PER_STEP === 0) yield;
        }
      } else if (isObjects) {
        const layerName = this.getLayerNameByIndex(String((record as ObjectRecord).layerIndex));
        yield this.add(record, { layerGroup, layerName, hover: true }, figures, report);
      }
    }
  }

  private add(figure: unknown, params: PartParams, figures: Figures, report: Report): void {
    if (!isRecord(figure)) this.logger.info('no figure');
    else if (params.layerGroup === OBJECTS) {
      const isWanted = 'components' in figure && this.engine.parts.has(PARTS.object);
      if (isWanted) figures.push(this.make(PARTS.object, figure, params));
    } else if ('components' in figure) figures.push(this.make(PARTS.path, figure, params));
    else if ('font' in figure) figures.push(this.make(PARTS.text, figure, params));
    else if ('image-url' in figure) this.addImage(figure as ImageFigureData, params, figures, report);
    else this.logger.error('trying to create undefined part', figure);
  }

  private addImage(figure: ImageFigureData, params: PartParams, figures: Figures, report: Report): void {
    const place = figures.push(undefined) - 1;
    this.images.load(`${this.options.url}${figure['image-url']}`, (failed, { img, message }) => {
      figures[place] = this.make(PARTS.image, figure, { ...params, image: img });
      if (failed) report(ChunkCodes.NO_IMAGE, message);
    });
  }

  /** A broken figure is logged and left out, so that the rest of the sheet still opens. */
  private make(name: string, figure: object, params: PartParams): BasePartClass | undefined {
    // A load that only caches the files on the device creates no figures.
    if (!this.options.canCreateElements || this.engine.isStopped()) return undefined;
    try {
      return this.engine.parts.make(name, figure, params);
    } catch (failure) {
      this.logger.error('a figure is broken', String(failure), figure);
      return undefined;
    }
  }
}
