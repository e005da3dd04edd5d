import { AppConfig } from '~/kernel/config/AppConfig';
import { hasPlatformServer } from './hasPlatformServer';

/** Whether the organisation accepts work on checkboards. */
export const hasCheckboards = (): boolean => Boolean(AppConfig.features.checkboard) && hasPlatformServer();
