import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { HttpResult } from '~/server/older/HttpResult';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ObjectType } from '~/vocabulary/ObjectType';

const askToken = (type: ObjectType, ids: readonly string[]): Suspend =>
  AuthorizedHttp.get(`${AppConfig.server.nServiceUrl}/download?type=${type}&tokenOnly=true&ids=${ids.join()}`, {
    returnRaw: true,
  });

function readToken(text: string | null): string {
  try {
    return (JSON.parse(text ?? '') as { token?: string }).token ?? '';
  } catch {
    return '';
  }
}

/** Files are downloaded by the system's browser, which has no session, so the address carries a token instead. */
export const DownloadService = {
  getDownloadAttachmentsToken: (ids: readonly string[]): Suspend => askToken(ObjectType.ATTACHMENT, ids),
  getDownloadPlanToken: (ids: readonly string[]): Suspend => askToken(ObjectType.PLAN, ids),

  /** `messageKey` names the text that offers the link if no window can be opened. */
  prepareDownloadContext({ response }: HttpResult<string>, messageKey: string): void {
    DownloadService.prepareDownloadContextByToken(readToken(response), messageKey);
  },

  prepareDownloadContextByToken(token: string, messageKey: string): void {
    ProjectHelper.prepareDownloadContext(`${AppConfig.server.nServiceUrl}/download/${token}`, messageKey);
  },
};
