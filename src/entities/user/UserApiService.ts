import { BaseApiService } from '~/server/rest/BaseApiService';
import { createPatch, type PatchOperation } from '~/server/rest/createPatch';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class UserApiService extends BaseApiService<PlainItem> {
  /** When users change their own record, the server may return a new token, which invalidates the old one. */
  override patchItem(ids: readonly string[], patch: readonly PatchOperation[]): HttpRequest<PlainItem[]> {
    const request = super.patchItem(ids, patch);
    const items = request.then((answer: PlainItem[] | string) => {
      if (typeof answer !== 'string') return answer;
      if (answer && ids.some((id) => CurrentUser.itsMe(id))) CurrentUser.updateUserFields({ accessToken: answer });
      return [];
    });
    return new HttpRequest(items, request.cancel);
  }

  invite(invitation: { groupId: string; email: string }): Promise<unknown> {
    return this.post('invite', invitation);
  }

  logout(): Promise<unknown> {
    return this.restService.post(`${this.resourcePath}/logout`, { data: {}, isRepeatable: true }).asPromise();
  }

  importUsers(file: Blob): Promise<unknown> {
    return this.restService.upload(`${this.resourcePath}/import`, { data: file, isRepeatable: false }).asPromise();
  }

  register(registration: object): Promise<unknown> {
    return this.post('register', registration);
  }

  /** Sends a request for access. */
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
