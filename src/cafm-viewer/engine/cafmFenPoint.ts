import { createEngine } from '~/drawing-core/engine/createEngine';
import { cafmProfile } from './cafmProfile';

/** The app's single CAFM engine, which shares nothing with the one for plans. */
export const cafmEngine = createEngine(cafmProfile);

/** The engine's public API, for hosts. Also the registry of its components: `cafmFenPoint('sheet-loader')`. */
export const cafmFenPoint = cafmEngine.api;
