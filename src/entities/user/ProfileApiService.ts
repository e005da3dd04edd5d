import type { RestService } from '~/server/rest/RestService';
import type { PlainItem } from '~/data/core/entity/PlainItem';

/** The current user's own profile. */
export class ProfileApiService {
  constructor(
    private readonly restService: RestService,
    private readonly resourceName: string,
  ) {}

  /** Resolves with the user's record, including the new `avatar`. */
  uploadMyAvatar(file: Blob): Promise<PlainItem> {
    return this.restService
      .upload<PlainItem>(`${this.resourceName}/avatar`, { data: file, isRepeatable: true }, 'post')
      .asPromise();
  }

  async removeMyAvatar(): Promise<void> {
    await this.restService.delete(`${this.resourceName}/avatar`, { data: {} });
  }
}
