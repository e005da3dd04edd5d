/*
 * Builds the one object that a page talks to from a single engine. A base with options, handlers,
 * helpers and internals comes first, since the makers may read these at once. Each maker then adds
 * its operations to the same object, and at the end the engine's events are tied to the host's
 * handlers.
 */
import type { CafmEngine } from '../engine/CafmEngine';
import { batchOperations } from './batchOperations';
import type { CafmHost } from './CafmHost';
import { followEngine } from './followEngine';
import { labelOperations } from './labelOperations';
import { layerOperations } from './layerOperations';
import { loadingOperations } from './loadingOperations';
import { makeHandlers } from './makeHandlers';
import { makeHelpers } from './makeHelpers';
import { makeInternals } from './makeInternals';
import { markOperations } from './markOperations';
import { objectOperations } from './objectOperations';
import { pictureOperations } from './pictureOperations';
import { startOperations } from './startOperations';
import { themeOperations } from './themeOperations';
import { viewerOperations } from './viewerOperations';
import { viewOperations } from './viewOperations';

/** Each file adds operations. They find each other on `cafm` when they are called. */
const MAKERS: readonly ((cafm: CafmHost, engine: CafmEngine) => Partial<CafmHost>)[] = [
  startOperations,
  viewerOperations,
  loadingOperations,
  markOperations,
  viewOperations,
  layerOperations,
  objectOperations,
  themeOperations,
  labelOperations,
  pictureOperations,
  batchOperations,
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
  // The type promises more than the object has until the loop is over. While it is being made, an
  // operation may only rely on the base members.
  const cafm = base as CafmHost;
  // The operations are copied in the order of the list, so a later maker would replace a member of
  // the same name.
  for (const make of MAKERS) Object.assign(cafm, make(cafm, engine));
  // It keeps the `events` object and looks up a handler at each call. A handler can be replaced at
  // any time, but a new `events` object would not be noticed.
  followEngine(cafm, engine);
  return cafm;
}
