import { useEffect, useRef, useState } from 'react';
import { createEngine } from '~/drawing-core/engine/createEngine';
import { planProfile } from '~/viewer/planProfile';
import { toolOptions } from '../sheet/toolOptions';
import { useSheet } from '../sheet/useSheet';

/** A plan on an engine of its own, which nothing that happens to the drawing beside it may disturb. */
export function PlanBeside() {
  const host = useRef<HTMLDivElement>(null);
  const [engine] = useState(() => createEngine(planProfile));

  useEffect(() => {
    engine.start({ ...toolOptions, el: host.current! });
    Object.assign(window, { planEngine: engine });
    return () => engine.stop();
  }, [engine]);
  const { drawn } = useSheet(engine, 'offices');

  return <div className="cafm-plan" ref={host} aria-busy={!drawn} />;
}
