import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';

/** A browser keeps no lists, nor does a phone without file storage: every start loads them anew. */
export const isUseOfflineCache = (): boolean =>
  platform.isNative && Boolean(AppConfig.features.offline && AppConfig.fileApi.enable);
