import { ClientException } from '~/kernel/base/ClientException';
import type { ExtraInfos } from './ExtraInfos';
import type { ExtraInfoService } from './ExtraInfoService';

type ServiceOf<Type extends keyof ExtraInfos> = Pick<ExtraInfoService<Type>, 'type' | 'getExtraInfo'>;

/** The service of each type. */
export class ExtraInfoProviderClass {
  private readonly services = new Map<string, unknown>();

  /** The first service of a type stays. */
  add(service: { type: keyof ExtraInfos }): void {
    if (!this.services.has(service.type)) this.services.set(service.type, service);
  }

  serviceByType<Type extends keyof ExtraInfos>(type: Type): ServiceOf<Type> {
    const service = this.services.get(type);
    if (!service) throw new ClientException('Warning extra info service not found');
    return service as ServiceOf<Type>;
  }
}

export const ExtraInfoProvider = new ExtraInfoProviderClass();
