/*
 * Narrows the engine's `api` to CafmApi, for code that needs its additions.
 */
import type { Engine } from '~/drawing-core/engine/Engine';
import type { CafmApi } from './CafmApi';

export type CafmEngine = Engine & { readonly api: CafmApi };
