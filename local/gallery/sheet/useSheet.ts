/*
 * Follows one load of a sheet and turns the loader's callbacks into state for a view. A change of
 * engine, folder or attempt stops the load and starts another from zero percent.
 */
import { useEffect, useState } from 'react';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import type { Engine } from '~/drawing-core/engine/Engine';
import { t } from '../t';

interface Loading {
  percent: number;
  drawn?: { figures: number; ms: number };
  hasFailed?: boolean;
  /** The sheet is shown without some of its chunks. */
  isIncomplete?: boolean;
}

/** Loads a folder of the local server into a running engine. */
export function useSheet(engine: Engine, folder: string): Loading & { retry: () => void } {
  const [loading, setLoading] = useState<Loading>({ percent: 0 });
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    const { loader, elements } = engine;
    const { NO_MANIFEST, NO_CHUNK, NO_SHEET } = loader.getCodes();
    const startedAt = performance.now();
    let isIncomplete = false;
    setLoading({ percent: 0 });
    loader.startLoad({
      url: StorageHelper.toStorageUrl(`sheets/${folder}${t('-ru', '')}`),
      loadPublish: false,
      loadAllChunks: true,
      // An error from the preparation is handed back as it is; layers and groups are asked for
      // when there was none.
      onPrepared: (error) => error || loader.loadLayersAndGroups(),
      onProgress: (percent) => setLoading({ percent }),
      onError: (code) => {
        // Just noted here, since the sheet is still drawn; onDrawn puts it into the state. The two
        // codes below end in the failure state instead.
        if (code === NO_CHUNK) isIncomplete = true;
        if (code === NO_MANIFEST || code === NO_SHEET) setLoading({ percent: 0, hasFailed: true });
      },
      onDrawn: () => {
        const drawn = { figures: elements.getElementsLen(), ms: Math.round(performance.now() - startedAt) };
        setLoading({ percent: 100, drawn, isIncomplete });
      },
    });
    return () => void loader.stopLoad();
  }, [engine, folder, attempt]);

  // Counting up changes a dependency of the effect, which is what starts the load again.
  return { ...loading, retry: () => setAttempt(attempt + 1) };
}
