import { makeLogger } from '../base/makeLogger';
import type { StoredPath } from '../device/files/FileApi';
import { download } from '../downloads/download';
import type { FileCache } from '../downloads/FileCache';
import { FenpointFileCache } from '../downloads/FenpointFileCache';
import { StorageHelper } from '../storage/StorageHelper';

/** How many loaded pictures are cached. */
const KEPT = 4;
const FAILURE = 'something wrong when loading image...';
/** Storing on the device is the first half of the progress. */
const STORED_PERCENT = 50;

export interface ImageNode {
  readonly id: string;
  readonly img: HTMLImageElement;
  /** The address it was loaded from: that of the device's copy, if there is one. */
  src: string;
  loading: boolean;
  progress: number;
  readonly total: number;
  error: boolean;
  message: string;
}

type Callback = (error: boolean, node: ImageNode) => void;

interface Processors {
  onProgress?: (percent: number) => void;
  onAllLoaded?: () => void;
}

interface ImageLoaderOptions {
  name: string;
  cacheModule?: FileCache;
  /** Pass false to only store the copy on the device and resolve its address, without loading the picture. */
  loadImgData?: boolean;
}

const addressOf = (path: StoredPath) =>
  typeof path === 'string' ? path : StorageHelper.toStorageUrl(path.getRelative());

/** A failure of `img.decode` is ignored: browsers refuse it for very large pictures, but can still draw them. */
async function decode(img: HTMLImageElement, address: string): Promise<void> {
  await new Promise((resolve, reject) => {
    img.onload = resolve;
    img.onerror = () => reject(new Error('no picture'));
    img.src = address;
  });
  await img.decode().catch(() => {});
}

/** Loads pictures. Concurrent requests for the same picture share one load. */
export class ImageLoader {
  private readonly nodes = new Map<string, ImageNode>();
  private readonly waiting = new Map<ImageNode, Callback[]>();
  private processors: Processors = {};
  private aborting = new AbortController();
  private readonly cache: FileCache;
  private readonly loadsData: boolean;
  private readonly logger;

  constructor({ name, cacheModule = FenpointFileCache, loadImgData = true }: ImageLoaderOptions) {
    this.cache = cacheModule;
    this.loadsData = loadImgData;
    this.logger = makeLogger(`image-loader:${name}`);
  }

  load(path: StoredPath, callback: Callback): void {
    const id = addressOf(path);
    const known = this.nodes.get(id);
    if (known?.loading) this.waiting.get(known)!.push(callback);
    else if (known) callback(known.error, known);
    else {
      const img = new Image();
      img.crossOrigin = 'anonymous';
      const node: ImageNode = { id, img, src: '', loading: true, progress: 0, total: 100, error: false, message: 'OK' };
      this.nodes.set(id, node);
      this.waiting.set(node, [callback]);
      void this.fetch(path, node);
    }
  }

  setProcessors(processors: Processors): void {
    this.processors = { ...processors };
  }

  dropProcessors(dropped: Partial<Record<keyof Processors, boolean>>): void {
    if (dropped.onProgress) delete this.processors.onProgress;
    if (dropped.onAllLoaded) delete this.processors.onAllLoaded;
  }

  /** Forgets all pictures. The callbacks of pending loads are never called. */
  abort(): void {
    this.aborting.abort();
    this.aborting = new AbortController();
    this.nodes.clear();
    this.waiting.clear();
  }

  /** Forgets all pictures, and reports pending loads as failed. */
  clean(): void {
    const waiting = [...this.waiting];
    this.abort();
    for (const [node, callbacks] of waiting) {
      Object.assign(node, { loading: false, error: true, message: FAILURE });
      for (const callback of callbacks) callback(true, node);
    }
  }

  isLoading(): boolean {
    return this.waiting.size > 0;
  }

  getCacheModule(): FileCache {
    return this.cache;
  }

  private async fetch(path: StoredPath, node: ImageNode): Promise<void> {
    try {
      node.src = this.cache.enable() ? await this.store(path, node) : node.id;
      if (this.loadsData && this.waiting.has(node)) await this.show(node);
    } catch (failure) {
      if (!this.waiting.has(node)) return;
      this.logger.error('error: ', node.src || node.id, String(failure));
      Object.assign(node, { error: true, message: FAILURE });
    }
    this.finish(node);
  }

  private store(path: StoredPath, node: ImageNode): Promise<string> {
    return new Promise((resolve, reject) => {
      this.cache.processUrlForStore(
        path,
        ({ loaded, total }) => total && this.setProgress(node, (loaded / total) * STORED_PERCENT),
        (error, code, address) => (error || !address ? reject(new Error(`not stored: ${code}`)) : resolve(address)),
      );
    });
  }

  /** Downloads the picture to report progress. If that fails, the `img` element loads the address itself. */
  private async show(node: ImageNode): Promise<void> {
    const { img, src, progress: base } = node;
    const onProgress = (loaded: number, total: number) =>
      total && this.setProgress(node, base + Math.min(1, loaded / total) * (100 - base));
    const blob = await download(src, 'blob', { signal: this.aborting.signal, onProgress }).catch(() => undefined);
    if (!this.waiting.has(node)) return;
    const local = blob && URL.createObjectURL(blob);
    try {
      await decode(img, local ?? src);
    } catch (failure) {
      if (!local) throw failure;
      await decode(img, src);
    } finally {
      if (local) URL.revokeObjectURL(local);
    }
  }

  private setProgress(node: ImageNode, percent: number): void {
    if (node.progress === percent || !this.waiting.has(node)) return;
    node.progress = percent;
    const sum = [...this.nodes.values()].reduce((total, { progress }) => total + progress, 0);
    this.processors.onProgress?.(Math.min(100, sum / this.nodes.size));
  }

  private finish(node: ImageNode): void {
    if (!node.error) this.setProgress(node, node.total);
    // The `onProgress` listener may have called `abort`.
    const callbacks = this.waiting.get(node);
    if (!callbacks) return;
    if (!node.error) this.logger.log('load: ', node.src);
    node.loading = false;
    this.waiting.delete(node);
    for (const callback of callbacks) callback(node.error, node);
    // A failure is not cached, so the next request tries again.
    if (node.error) this.nodes.delete(node.id);
    const finished = [...this.nodes.values()].filter(({ loading }) => !loading);
    for (const { id } of finished.slice(KEPT)) this.nodes.delete(id);
    if (!this.isLoading()) this.processors.onAllLoaded?.();
  }
}
