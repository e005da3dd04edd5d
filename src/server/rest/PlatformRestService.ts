import { AppConfig } from '~/kernel/config/AppConfig';
import { RestService } from './RestService';

/** The REST client of the platform server: forms, views, checkboards and inspection requests. */
export class PlatformRestService extends RestService {
  protected override getBaseUrl(): string | undefined {
    return AppConfig.server.additionalServiceUrl;
  }
}
