import { ImageLoader } from '~/kernel/images/ImageLoader';
import { latestOnly } from '~/kernel/values/latestOnly';
import { LayerNames } from '../elements/LayerNames';
import type { Engine } from '../engine/Engine';
import { inSlices } from '../engine/inSlices';
import type { BasePartClass } from '../parts/BasePartClass';
import type { ImageFigureData, PartData } from '../parts/FigureData';
import type { PartParams } from '../parts/PartClass';
import type { ChunkRecord, ManifestEntry, SheetManifest } from './SheetManifest';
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
type Names = readonly string[] | null;

/** The names of layers, groups or objects by their numbers, and the other way round. */
class NameTable {
  readonly names = new Map<string, string>();
  readonly numbers = new Map<string, string>();

  fill(entries: SheetManifest['layers'] = [], key: 'name' | 'id' = 'name'): void {
    this.names.clear();
    this.numbers.clear();
    for (const entry of Object.values<ManifestEntry>(entries)) {
      const [number, name] = [String(entry.index), String(entry[key])];
      this.names.set(number, name);
      this.numbers.set(name, number);
    }
  }
}

const DRAWINGS = 'drawings';
const OBJECTS = 'objects';

const indexOf = (names: readonly string[] = []) => new Map(names.map((name, index) => [name, index]));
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
  private objectCount = 0;
  private options: ChunkOptions = {
    url: '',
    loadObjectChunk: true,
    loadObjectChunkFirst: true,
    canCreateElements: true,
  };
  private readonly images: ImageLoader;
  private readonly sheets = latestOnly();
  private isOfThisSheet = this.sheets.next();
  /** Chunks are read one after the other, so that their slices leave room for the user's gestures. */
  private work = Promise.resolve();
  private readonly logger;

  constructor(private readonly engine: Engine) {
    this.logger = engine.log('chunk-manager');
    this.images = new ImageLoader({ name: 'canvas', cacheModule: engine.profile.sheets?.cache });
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

  getAllChunks(manifest: SheetManifest): string[] {
    this.registerLayers(manifest);
    return [...this.drawingSlots.keys(), ...this.objectSlots.keys()];
  }

  /** The files that hold these layers, groups and objects. Without names nothing is needed. */
  processChunks(manifest: SheetManifest, layers?: Names, groups?: Names, objectIds?: Names): string[] {
    const choose = (
      slots: ReadonlyMap<string, number>,
      map: SheetManifest['object-chunks-to-groups'],
      { numbers }: NameTable,
      names: Names | undefined,
      loaded: Set<string>,
    ): string[] => {
      if (!names?.length || !isFilled(map)) return [];
      for (const name of names) loaded.add(name);
      const wanted = new Set(names.map((name) => numbers.get(name)));
      return [...slots.keys()].filter((file) => map![file]?.some((number) => wanted.has(String(number))));
    };
    this.registerLayers(manifest, layers ?? []);
    this.loadedLayers.add(LayerNames.CONST_UNDEFINED_LAYER);
    const { 'drawing-chunks-to-layers-map': byLayer, 'object-chunks-to-groups': byGroup } = manifest;
    const byObject = manifest['object-chunks-to-objects-map'];
    // Without object chunks their table is empty.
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
    return this.layers.names.get(String(index));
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
   * Makes the figures of a chunk, in place of those that it gave before. `report` hears a code at the end, and one for
   * each picture that fails later.
   */
  async addLoadedChunk(name: string, records: readonly ChunkRecord[], report: Report): Promise<void> {
    const isObjects = !this.drawingSlots.has(name);
    const slot = (isObjects ? this.objectSlots : this.drawingSlots).get(name);
    if (slot === undefined) return report(ChunkCodes.UNKNOWN_CHUNK, name);
    const figures: Figures = [];
    (isObjects ? this.objectFigures : this.drawings)[slot] = figures;

    const isCurrent = this.isOfThisSheet;
    this.work = this.work.then(() => inSlices(this.build(records, isObjects, figures, isCurrent, report)));
    await this.work;
    if (isCurrent()) report(ChunkCodes.OK);
  }

  /** All figures in the order of their chunks, whatever the order in which these arrived. */
  getProcessedFigures(): BasePartClass[] {
    const isMade = (part: BasePartClass | undefined) => part !== undefined;
    const drawings = this.drawings.flat().filter(isMade);
    const objects = this.objectFigures.flat().filter(isMade);
    this.drawingCount = drawings.length;
    this.objectCount = objects.length;
    return this.options.loadObjectChunkFirst ? [...objects, ...drawings] : [...drawings, ...objects];
  }

  waitImageLoader(onProgress: (percent: number) => void, onAllLoaded: () => void): void {
    if (this.images.isLoading()) this.images.setProcessors({ onProgress, onAllLoaded });
    else onAllLoaded();
  }

  dropOnAllImagesLoaded(): void {
    this.images.dropProcessors({ onAllLoaded: true });
  }

  /** The place of the first object among the engine's figures. */
  getPosStartObjects(): number {
    return this.options.loadObjectChunkFirst ? 0 : this.drawingCount;
  }

  /** The place of the last object; without objects it lies before the first. */
  getPosEndObjects(): number {
    return this.getPosStartObjects() + this.objectCount - 1;
  }

  /** Visits the objects until `visit` returns false. */
  processObjects(visit: (part: BasePartClass) => unknown): void {
    const objects = this.engine.elements.getElements().slice(this.getPosStartObjects(), this.getPosEndObjects() + 1);
    objects.every((part) => visit(part) !== false);
  }

  dropData(): void {
    const { api } = this.engine;
    this.isOfThisSheet = this.sheets.next();
    api.dropElements();
    api.clearSelection();
    api.hoverElements();
    this.images.abort();
    this.dropObjects();
    this.dropDrawings();
    this.drawingCount = this.objectCount = 0;
  }

  /** Forgets layers, or without names all drawings. */
  dropDrawings(names?: readonly string[]): void {
    if (!names) {
      this.drawings = [];
      this.loadedLayers.clear();
      this.layerNumbers.clear();
      return;
    }
    for (const name of names) {
      this.loadedLayers.delete(name);
      this.layerNumbers.delete(this.layers.numbers.get(name) ?? '');
    }
  }

  dropObjects(objectIds?: readonly string[], groups?: readonly string[]): void {
    if (!objectIds && !groups) this.objectFigures = [];
    for (const name of groups ?? [...this.loadedGroups]) this.loadedGroups.delete(name);
    for (const id of objectIds ?? [...this.loadedObjects]) this.loadedObjects.delete(id);
  }

  private registerLayers({ layers = [] }: SheetManifest, asked?: readonly string[]): void {
    const { registersAllLayers } = this.engine.profile.sheets ?? usualSheetRules;
    for (const { name = '', index } of Object.values<ManifestEntry>(layers)) {
      if (asked && !registersAllLayers && !asked.includes(name)) continue;
      this.loadedLayers.add(name);
      this.layerNumbers.set(String(index), name);
    }
  }

  private *build(
    records: readonly ChunkRecord[],
    isObjects: boolean,
    figures: Figures,
    isCurrent: () => boolean,
    report: Report,
  ): Generator<void, void> {
    const layerGroup = isObjects ? OBJECTS : DRAWINGS;
    for (const record of records) {
      if (!record) continue;
      if ('figures' in record) {
        const params = { layerGroup, layerName: record.layerName, hover: false };
        for (const figure of record.figures ?? []) {
          this.add(figure, params, isObjects, figures, report);
          yield;
          if (!isCurrent()) return;
        }
      } else if (isObjects) {
        const layerName = this.layerNumbers.get(String(record.layerIndex));
        this.add(record, { layerGroup, layerName, hover: true }, isObjects, figures, report);
        yield;
        if (!isCurrent()) return;
      }
    }
  }

  private add(figure: PartData | null, params: PartParams, isObject: boolean, figures: Figures, report: Report): void {
    if (!figure) this.logger.info('no figure');
    else if (isObject) {
      if ('components' in figure) figures.push(this.make('defObject', figure, params));
    } else if ('components' in figure) figures.push(this.make('figure', figure, params));
    else if ('font' in figure) figures.push(this.make('text', figure, params));
    else if ('image-url' in figure) this.addImage(figure as ImageFigureData, params, figures, report);
    else this.logger.error('trying to create undefined part', figure);
  }

  private addImage(figure: ImageFigureData, params: PartParams, figures: Figures, report: Report): void {
    const place = figures.push(undefined) - 1;
    this.images.load(`${this.options.url}${figure['image-url']}`, (failed, { img, message }) => {
      figures[place] = this.make('image', figure, { ...params, image: img });
      if (failed) report(ChunkCodes.NO_IMAGE, message);
    });
  }

  /** One broken figure is left out; the others make the sheet. */
  private make(name: string, figure: PartData, params: PartParams): BasePartClass | undefined {
    // A load for the copies on the device only runs without a view.
    if (!this.options.canCreateElements || this.engine.isStopped()) return undefined;
    try {
      return this.engine.parts.make(name, figure, params);
    } catch (failure) {
      this.logger.error('a figure is broken', String(failure), figure);
      return undefined;
    }
  }
}
