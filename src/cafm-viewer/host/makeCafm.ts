import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost } from './CafmHost';
import { followEngine } from './followEngine';
import { loadingOperations } from './loadingOperations';
import { makeHandlers } from './makeHandlers';
import { makeHelpers } from './makeHelpers';
import { makeInternals } from './makeInternals';
import { startOperations } from './startOperations';
import { viewerOperations } from './viewerOperations';

/** Each file adds operations. They find each other on `cafm` when they are called. */
const MAKERS: readonly ((cafm: CafmHost, engine: CafmEngine) => Partial<CafmHost>)[] = [
  startOperations,
  viewerOperations,
  loadingOperations,
];

/** Makes the interface through which pages use an engine. */
export function makeCafm(engine: CafmEngine): CafmHost {
  const helpers = makeHelpers(engine);
  const base: Partial<CafmHost> = {
    options: {},
    fenPoint: engine.api,
    events: makeHandlers(),
    helpers,
    internal: makeInternals(helpers, engine),
  };
  const cafm = base as CafmHost;
  for (const make of MAKERS) Object.assign(cafm, make(cafm, engine));
  followEngine(cafm, engine);
  return cafm;
}
