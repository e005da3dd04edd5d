import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';

/** A browser keeps no lists: every start loads them anew. */
export const isUseOfflineCache = (): boolean => platform.isNative && Boolean(AppConfig.features.offline);
