import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import { hasPlatformServer } from './hasPlatformServer';

/** Whether the organisation defines its own views. Phones have none. */
export const hasViews = (): boolean => !Helper.isNative && Boolean(AppConfig.features.view) && hasPlatformServer();
