import type { Configuration } from './Configuration';
import { builtInConfig } from './builtInConfig';
import { processMyConfig } from './processMyConfig';

export type AppConfig = Configuration;

/**
 * The current configuration: one object for the life of the app, rebuilt in place by `UseConfig`. Read values when they
 * are needed; a section kept in a variable goes stale.
 */
export const AppConfig: AppConfig = processMyConfig(builtInConfig());
