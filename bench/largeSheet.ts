import { LOG_LEVEL_PROD, LoggerLevel } from '~/kernel/base/LoggerLevel';
import type { Download } from '~/kernel/downloads/download';
import { createEngine } from '~/drawing-core/engine/createEngine';
import type { Engine } from '~/drawing-core/engine/Engine';
import engineStyles from '~/drawing-core/engine/engine.css?inline';
import type { StartOptions } from '~/drawing-core/engine/EngineConfig';
import type { EngineProfile } from '~/drawing-core/engine/EngineProfile';
import type { PublicApi } from '~/drawing-core/engine/PublicApi';
import type { PathFigureData, TextFigureData } from '~/drawing-core/parts/FigureData';
import { FileRequester } from '~/drawing-core/sheet/FileRequester';
import type { LayerRecord } from '~/drawing-core/sheet/SheetManifest';
import { planProfile } from '~/viewer/planProfile';
import { draftSheet } from '../local/sheets/draftSheet.ts';
import { packSheet } from '../local/sheets/packSheet.ts';

export type Figure = PathFigureData | TextFigureData;

export const VIEW = { width: 1280, height: 800 };

/** They bring a little more than 50,000 paths and 5,000 texts. */
const ROOMS = 900;

/** The files of a large floor as bytes in the browser, by their path in the folder. */
function makeFiles(): Map<string, Blob> {
  const draft = draftSheet(ROOMS, 'Floor plan');
  // Its logo would need a server.
  draft.figures.delete('frame');
  return new Map([...packSheet(draft)].map(([path, text]) => [path, new Blob([text])]));
}

const files = makeFiles();
LoggerLevel.logLevel = LOG_LEVEL_PROD;

/** Reads the drawings without the engine. */
export async function readFigures(): Promise<Figure[]> {
  const chunks = [...files].filter(([path]) => path.startsWith('/html5/drawing'));
  const records = await Promise.all(chunks.map(async ([, file]) => JSON.parse(await file.text()) as LayerRecord[]));
  return records.flat().flatMap(({ figures }) => figures as Figure[]);
}

interface LargeSheet<Api extends PublicApi> {
  engine: Engine & { readonly api: Api };
  /** Starts the engine anew, and waits for the picture. `addOthers` may add to the sheet before it is painted. */
  open: (addOthers?: () => void) => Promise<void>;
}

/** An engine, usually of the plan's kind, whose one sheet is the large floor. */
export function makeLargeSheet<Api extends PublicApi = PublicApi>(
  options: Partial<StartOptions> = {},
  profile = planProfile as EngineProfile<Api>,
): LargeSheet<Api> {
  const el = document.createElement('div');
  el.style.cssText = `position: fixed; inset: 0 auto auto 0; width: ${VIEW.width}px; height: ${VIEW.height}px`;
  // The page of the benchmarks loads no style sheets, and the view's size depends on this one.
  document.body.append(Object.assign(document.createElement('style'), { textContent: engineStyles }), el);
  const get = ((path) => Promise.resolve(files.get(path))) as Download;
  const engine = createEngine({
    ...profile,
    components: { ...profile.components, files: (own) => new FileRequester(own, get) },
  });
  const { loader } = engine;
  const open: LargeSheet<Api>['open'] = (onFiguresAdded) =>
    new Promise<void>((onDrawn) => {
      engine.start({ el, ...options });
      const onPrepared = () => loader.loadLayersAndGroups();
      loader.startLoad({ url: '', loadPublish: false, loadAllChunks: true, onPrepared, onFiguresAdded, onDrawn });
    });
  return { engine, open };
}
