import { ClientException } from '~/kernel/base/ClientException';
import type { FileCallback } from '~/kernel/device/files/FileBackend';
import { fileAnswer } from '~/kernel/device/files/fileAnswer';
import { FileCache, type FileCacheModule } from '~/kernel/downloads/FileCache';
import type { Engine } from '~/drawing-core/engine/Engine';
import { PlanChunksCacher } from './PlanChunksCacher';

/** Notes which files the engine has asked for, and whether everything was written that it gave to be stored. */
class SheetFileCache extends FileCache {
  private readonly paths = new Set<string>();
  private writes: Promise<Parameters<FileCallback>>[] = [];

  override getFile(...args: Parameters<FileCacheModule['getFile']>): void {
    this.paths.add(PlanChunksCacher.textPathOf(args[0]));
    super.getFile(...args);
  }

  override processUrlForStore(...args: Parameters<FileCacheModule['processUrlForStore']>): void {
    this.paths.add(PlanChunksCacher.pathOf(args[0]));
    super.processUrlForStore(...args);
  }

  override saveDataToFile(address: string, text: string): void {
    this.writes.push(fileAnswer((done) => super.saveDataToFile(address, text, done)));
  }

  startSheet(): void {
    this.paths.clear();
    this.writes = [];
  }

  /** Returns false if a file of the sheet, or their list, could not be written. */
  async finishSheet(url: string): Promise<boolean> {
    const paths = [...this.paths, PlanChunksCacher.pathOf(`${url}/thumbnail.png`)];
    this.writes.push(fileAnswer((done) => PlanChunksCacher.saveFileList(url, paths, done)));
    return (await Promise.all(this.writes)).every(([error]) => !error);
  }
}

/** Stores the files of a sheet on the phone, by loading it into an engine that nobody sees. */
export class SheetBGLoaderClass {
  private readonly cache = new SheetFileCache();
  private engine: Promise<Engine> | undefined;

  /** Loads one sheet at a time. Rejects if any of its files is missing. After an abort the load never resolves. */
  async loadSheet(url: string, signal: AbortSignal): Promise<void> {
    const { loader } = await (this.engine ??= this.makeEngine());
    signal.throwIfAborted();
    signal.addEventListener('abort', () => loader.stopLoad(), { once: true });
    this.cache.startSheet();
    await new Promise<void>((resolve, reject) => {
      loader.startLoad({
        url,
        loadPublish: false,
        loadAllChunks: true,
        canCreateElements: false,
        drawAfterAddFigures: false,
        onPrepared: (error) => error || loader.loadLayersAndGroups(),
        onFiguresAdded: resolve,
        // Called for a missing chunk or picture too, without which the sheet would still open.
        onError: (code, message) => reject(new ClientException(`${code}: ${message}`)),
      });
    });
    if (!(await this.cache.finishSheet(url))) throw new ClientException('a file could not be written');
  }

  /** An engine of its own, so that a download and an open plan do not disturb each other. */
  private async makeEngine(): Promise<Engine> {
    const [{ createEngine }, { planProfile }, { usualSheetRules }] = await Promise.all([
      import('~/drawing-core/engine/createEngine'),
      import('../planProfile'),
      import('~/drawing-core/sheet/SheetRules'),
    ]);
    this.cache.setMod(PlanChunksCacher);
    this.cache.enable(true);
    return createEngine({ ...planProfile, sheets: { ...usualSheetRules, cache: this.cache } });
  }
}

export const SheetBGLoader = new SheetBGLoaderClass();
