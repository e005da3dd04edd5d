import { createEngine } from '~/drawing-core/engine/createEngine';
import { planProfile } from './planProfile';

/** The app's single plan engine. */
export const FenpointEngine = createEngine(planProfile);

/** The engine's public API, for hosts. */
export const fenPoint = FenpointEngine.api;
