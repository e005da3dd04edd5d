/*
 * Draws one office plan in an engine created once for the component. The effect starts the engine
 * on the host element before loading; layers and groups are requested when the plan is prepared,
 * and aria-busy ends when it has been drawn.
 */
import { useEffect, useRef, useState } from 'react';
import { StorageHelper } from '~/kernel/storage/StorageHelper';
import { createEngine } from '~/drawing-core/engine/createEngine';
import { planProfile } from '~/viewer/planProfile';
import { t } from '../t';

/** A plan on an engine of its own, which nothing that happens to the drawing beside it may disturb. */
export function PlanBeside() {
  const host = useRef<HTMLDivElement>(null);
  const [engine] = useState(() => createEngine(planProfile));
  const [isDrawn, setIsDrawn] = useState(false);

  useEffect(() => {
    engine.start({ el: host.current!, tools: { defaultTool: 'move' } });
    // Makes the engine reachable from outside React, as window.planEngine.
    Object.assign(window, { planEngine: engine });
    engine.loader.startLoad({
      url: StorageHelper.toStorageUrl(`sheets/offices${t('-ru', '')}`),
      loadPublish: false,
      loadAllChunks: true,
      // A truthy error is returned as it is, and the layers are not requested.
      onPrepared: (error) => error || engine.loader.loadLayersAndGroups(),
      onDrawn: () => setIsDrawn(true),
    });
    return () => engine.stop();
  }, [engine]);

  return <div className="cafm-plan" ref={host} aria-busy={!isDrawn} />;
}
