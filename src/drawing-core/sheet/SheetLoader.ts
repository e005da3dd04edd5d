import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { ExternalCodes, STOPPED } from '../engine/ExternalCodes';
import { HoldOver } from '../engine/HoldOver';
import type { BasePartClass } from '../parts/BasePartClass';
import { FileRequestCodes } from './FileRequester';
import type { ChunkRecord, SheetManifest } from './SheetManifest';
import { type SheetRules, usualSheetRules } from './SheetRules';

const CODES = {
  NO_MANIFEST: 50,
  NO_PUBLISH: 51,
  NO_CHUNK: 52,
  NO_IMAGE: 53,
  NO_SHEET: FileRequestCodes.FAILED,
} as const;

/** Where each stage begins and ends, in percent of the whole. */
const STAGES = { manifest: [0, 10], chunks: [10, 70], images: [70, 100] } as const;

export interface SheetLoadOptions {
  /** The address of the sheet's folder, without a "/" at the end. */
  url: string;
  loadPublish?: boolean;
  loadObjectChunk?: boolean;
  loadObjectChunkFirst?: boolean;
  /** Loads every chunk, not only those that `loadLayersAndGroups` needs. Does not change which layers are visible. */
  loadAllChunks?: boolean;
  /** Pass false to only cache the files on the device. */
  canCreateElements?: boolean;
  drawAfterAddFigures?: boolean;
  useUnitScaleFromManifest?: boolean;
  onManifestLoaded?: (error: boolean, manifest: unknown) => void;
  /** Called when the loader is ready for `loadLayersAndGroups`. */
  onPrepared?: (error: boolean, code: number) => void;
  onProgress?: (percent: number) => void;
  /**
   * `NO_MANIFEST` and `NO_SHEET` end the load; after other codes it continues. After `NO_CHUNK` the sheet opens without
   * that chunk's figures. Tell the user then: a plan that lacks some walls looks complete.
   */
  onError?: (code: number, message: string) => void;
  onBeforeSetFigures?: (figures: BasePartClass[]) => void;
  onFiguresAdded?: () => void;
  onDrawn?: () => void;
}

interface Wanted {
  /** The files that are still to come. */
  files: readonly string[];
  /** The code of the first that is missing. */
  failure?: number;
}

interface Load {
  readonly options: Required<Pick<SheetLoadOptions, 'url' | 'loadAllChunks'>> & SheetLoadOptions;
  manifest?: SheetManifest;
  isFirstHandOver: boolean;
  hasChunk: boolean;
  /** The chunks whose figures are being made. */
  building: Promise<void>[];
  /** The results that are still open. */
  readonly open: Map<HoldOver, Wanted>;
  /** The chunks that have not come, or lack a picture. */
  readonly missing: Set<string>;
}

const makeLoad = (options: Load['options'] = { url: '', loadAllChunks: false }): Load => ({
  options,
  isFirstHandOver: true,
  hasChunk: false,
  building: [],
  open: new Map(),
  missing: new Set(),
});

/** Turns a folder of converted files into the engine's figures. A stopped load calls no more callbacks. */
export class SheetLoader {
  /** Replaced when a load is stopped, so that late answers can tell that it is no longer theirs. */
  private load = makeLoad();
  private readonly logger;

  constructor(private readonly engine: Engine) {
    this.logger = engine.log('sheet-loader');
  }

  /** A large sheet must not stay in memory until the next is opened. */
  stop(): void {
    if (this.load.manifest) this.engine.elements.drop();
    this.stopLoad();
  }

  startLoad(given: SheetLoadOptions): this {
    this.stopLoad();
    const { bus, chunks, files, requests } = this.engine;
    const { url, loadPublish = true, loadAllChunks = this.getRules().loadsAllChunks } = given;
    this.load = makeLoad({ ...given, loadAllChunks });
    bus.trig(EngineEvents.loader.started);
    chunks.setOptions({
      url,
      loadObjectChunk: given.loadObjectChunk !== false,
      loadObjectChunkFirst: given.loadObjectChunkFirst !== false,
      canCreateElements: given.canCreateElements !== false,
    });
    requests.onSheetProgress(this.progressOf('manifest'));
    requests.onAllLoaded((error, code) => {
      requests.stopProgress();
      given.onPrepared?.(error, code);
    });
    if (loadPublish) {
      const onDone = (error: boolean) => error && this.onError(CODES.NO_PUBLISH, 'No publish file');
      requests.getJson(`${url}/publish.json`, { onDone });
    }
    requests.getJson(`${url}/manifest.json`, {
      isUsable: (value) => chunks.isManifestCorrect(value),
      onDone: (error, manifest) => this.takeManifest(error, manifest),
    });
    requests.startRequests();
    files.prepare();
    return this;
  }

  /**
   * Loads the chunks of these names. Once the figures are drawn, resolves, or rejects with the code of the first chunk
   * that is missing. A missing picture is only told by `onError`. Rejects at once if the load is stopped.
   */
  loadLayersAndGroups(
    layers?: readonly string[] | null,
    groups?: readonly string[] | null,
    objectIds?: readonly string[] | null,
  ): HoldOver {
    const { chunks } = this.engine;
    const { load } = this;
    const { manifest } = load;
    if (!manifest) {
      this.onError(CODES.NO_MANIFEST, 'Trying load layers and groups without manifest');
      return new HoldOver().reject(CODES.NO_MANIFEST);
    }
    const files = load.options.loadAllChunks
      ? chunks.getAllChunks(manifest)
      : chunks.processChunks(manifest, layers, groups, objectIds);
    return this.loadFiles(files, (done) => this.handOver(done));
  }

  /** Asks again for what is missing. The view, the layers and all that was added to the sheet stay. */
  loadMissing(): HoldOver {
    const { missing } = this.load;
    const files = [...missing];
    return this.loadFiles(files, (done) => (files.some((file) => !missing.has(file)) ? this.complete(done) : done()));
  }

  private loadFiles(files: readonly string[], handOver: (done: () => void) => void): HoldOver {
    const { bus, chunks, requests } = this.engine;
    const { load } = this;
    const loaded = new HoldOver();
    const wanted: Wanted = { files };
    load.open.set(loaded, wanted);
    const settle = () => {
      load.open.delete(loaded);
      if (wanted.failure === undefined) loaded.resolve();
      else loaded.reject(wanted.failure);
    };
    const finish = () => handOver(settle);
    if (!files.length) {
      finish();
      return loaded;
    }
    bus.trig(EngineEvents.loader.started);
    requests.onSheetProgress(this.progressOf('chunks'));
    requests.onAllLoaded(() => {
      wanted.files = [];
      if (!load.hasChunk && !this.getRules().stopsAtMissingChunk) {
        this.onError(CODES.NO_SHEET, 'No chunk has come');
        return settle();
      }
      void Promise.all(load.building).then(() => {
        if (load !== this.load) return;
        load.building = [];
        const showProgress = this.progressOf('images');
        chunks.waitImageLoader((loaded) => showProgress({ loaded, total: 100 }), finish);
      });
    });
    for (const file of files) this.loadChunk(file);
    requests.startRequests();
    return loaded;
  }

  stopLoad(): this {
    const { bus, requests, chunks } = this.engine;
    const { open } = this.load;
    this.load = makeLoad(this.load.options);
    requests.dropCbs();
    requests.abortGets();
    chunks.dropData();
    chunks.dropOnAllImagesLoaded();
    // Later, because a callback that throws must not stop the engine from stopping.
    for (const loaded of open.keys()) queueMicrotask(() => loaded.reject(STOPPED));
    bus.trig(EngineEvents.loader.stopped);
    return this;
  }

  getManifestData(): SheetManifest | null {
    return this.load.manifest ?? null;
  }

  getCodes(): typeof CODES {
    return CODES;
  }

  /** Without names, forgets all objects, also those that are still loading. */
  dropObjects(objectIds?: readonly string[], groups?: readonly string[]): void {
    const { chunks } = this.engine;
    chunks.dropObjects(objectIds, groups);
    if (!objectIds && !groups) this.cancel(chunks.TYPE_OBJECT);
  }

  /** Without names, forgets all layers, also those that are still loading. */
  dropDrawings(layers?: readonly string[]): void {
    const { chunks } = this.engine;
    chunks.dropDrawings(layers);
    if (!layers) this.cancel(chunks.TYPE_DRAWN);
  }

  onError(code: number, message = ''): void {
    this.logger.error(code, (ExternalCodes[code] ?? '%s').split('%s').join(message));
    this.load.options.onError?.(code, message);
    this.engine.bus.trig(EngineEvents.loader.error, code);
  }

  /** The load that has asked for these files ends with what it has. */
  private cancel(fileType: string): void {
    const { requests } = this.engine;
    requests.abortGets(fileType);
    requests.next();
  }

  private getRules(): SheetRules {
    return this.engine.profile.sheets ?? usualSheetRules;
  }

  private takeManifest(error: boolean, manifest: unknown): void {
    const { load } = this;
    const { useUnitScaleFromManifest = true, onManifestLoaded } = load.options;
    if (error) this.onError(CODES.NO_MANIFEST, 'No manifest file');
    else {
      load.manifest = this.engine.chunks.processManifest(manifest as SheetManifest);
      const { 'units-scale': scale, units } = load.manifest.info ?? {};
      if (useUnitScaleFromManifest && scale) this.engine.bus.trig(EngineEvents.loader.scaled, scale, units);
    }
    if (load === this.load) onManifestLoaded?.(error, manifest);
  }

  private loadChunk(file: string): void {
    const { load } = this;
    const { requests, chunks } = this.engine;
    const { stopsAtMissingChunk } = this.getRules();
    const fail = (code: number, message?: string) => {
      // Loads that overlap share the requests of their files.
      for (const wanted of code === CODES.NO_IMAGE ? [] : load.open.values()) {
        const isMissed = stopsAtMissingChunk ? wanted.files.length : wanted.files.includes(file);
        if (isMissed) wanted.failure ??= code;
      }
      load.missing.add(file);
      this.onError(code, message);
    };
    requests.getJson(`${load.options.url}/html5/${file}`, {
      fileType: chunks.getTypeByFileName(file),
      isUsable: Array.isArray,
      onDone: (error, records) => {
        if (error) {
          if (stopsAtMissingChunk) requests.abortGets();
          return fail(CODES.NO_CHUNK, file);
        }
        load.hasChunk = true;
        load.missing.delete(file);
        const report = (code: number, message?: string) => code && fail(code, message);
        load.building.push(chunks.addLoadedChunk(file, records as ChunkRecord[], report));
      },
    });
  }

  private progressOf(stage: keyof typeof STAGES): (progress: { loaded: number; total: number }) => void {
    const [from, to] = STAGES[stage];
    return ({ loaded, total }) => {
      const percent = from + ((to - from) * loaded) / total;
      this.engine.bus.trig(EngineEvents.loader.progress, percent);
      this.load.options.onProgress?.(percent);
    };
  }

  /** Replaces the sheet's own figures, now that some more have come. */
  private complete(done: () => void): void {
    const { api, canvas, chunks, elements, requests, selection } = this.engine;
    requests.stopProgress();
    const figures = chunks.getProcessedFigures();
    this.load.options.onBeforeSetFigures?.(figures);
    elements.replaceSheet(figures);
    api.reindexPosition(figures.length);
    selection.check();
    canvas.updateScreenRatio();
    api.redraw(done);
  }

  private handOver(done: () => void): void {
    const { api, bus, canvas, chunks, layers, requests } = this.engine;
    const { load } = this;
    const { loadAllChunks, drawAfterAddFigures = true, onBeforeSetFigures, onFiguresAdded, onDrawn } = load.options;
    requests.stopProgress();
    const figures = chunks.getProcessedFigures();
    api.silentMode(true);
    try {
      onBeforeSetFigures?.(figures);
      api.elements(figures);
      api.reindexPosition(figures.length);
      if (drawAfterAddFigures) {
        if (load.isFirstHandOver) api.fitToScreen();
        load.isFirstHandOver = false;
      }
      if (!loadAllChunks) {
        layers.hide(chunks.TYPE_DRAWN);
        layers.show(chunks.TYPE_DRAWN, chunks.getLayersNames());
      }
      onFiguresAdded?.();
    } finally {
      // Also after a callback has thrown: in silent mode the engine never draws, yet reports each drawing as done.
      api.silentMode(false);
    }
    canvas.updateScreenRatio();
    const announce = () => {
      bus.trig(EngineEvents.loader.loaded);
      done();
    };
    if (!drawAfterAddFigures) return announce();
    api.redraw(() => {
      if (load !== this.load) return;
      try {
        onDrawn?.();
      } finally {
        announce();
      }
    });
  }
}
