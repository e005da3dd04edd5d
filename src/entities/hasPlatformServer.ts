import { AppConfig } from '~/kernel/config/AppConfig';

/** An organisation's configuration may bring the platform server while the app runs. */
export const hasPlatformServer = (): boolean => Boolean(AppConfig.server.additionalServiceUrl);
