import { AppConfig } from '~/kernel/config/AppConfig';
import { hasPlatformServer } from './hasPlatformServer';

/** Whether the organisation plans its inspections in the app. */
export const hasSchedule = (): boolean => Boolean(AppConfig.features.schedule) && hasPlatformServer();
