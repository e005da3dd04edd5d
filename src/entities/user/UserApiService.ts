import { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch } from '~/server/rest/createPatch';
import type { PlainItem } from '~/data/core/PlainItem';

export class UserApiService extends BaseApiService<PlainItem> {
  invite(invitation: { groupId: string; email: string }): Promise<unknown> {
    return this.post('invite', invitation);
  }

  logout(): Promise<unknown> {
    return this.post('logout', {});
  }

  importUsers(file: Blob): Promise<unknown> {
    return this.restService.upload(`${this.resourcePath}/import`, { data: file }).asPromise();
  }

  register(registration: object): Promise<unknown> {
    return this.post('register', registration);
  }

  /** Asks for access. */
  request(registration: object): Promise<unknown> {
    return this.post('register/request', registration);
  }

  async changePassword(id: string, password: string): Promise<void> {
    await this.patchItem([id], createPatch({ password: '' }, { password }));
  }

  private post(path: string, data: object): Promise<unknown> {
    return this.restService.post(`${this.resourcePath}/${path}`, { data }).asPromise();
  }
}
