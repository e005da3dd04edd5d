import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { notify } from '~/kernel/ports/notify';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { awaitNewToken } from '~/server/older/awaitNewToken';
import { explainFailure } from '~/server/older/explainFailure';
import type { HttpAnswer, HttpResult } from '~/server/older/HttpResult';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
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

interface Outcome {
  result?: HttpResult<string>;
  answer?: HttpAnswer;
}

const settle = (asking: Suspend): Promise<Outcome> =>
  new Promise((resolve) =>
    asking
      .success((result: HttpResult<string>) => resolve({ result }))
      .error((_: HttpResult, answer: HttpAnswer) => resolve({ answer })),
  );

/** Files are downloaded by the system's browser, which has no session, so the address carries a token instead. */
export const DownloadService = {
  getDownloadAttachmentsToken: (ids: readonly string[]): Suspend => askToken(ObjectType.ATTACHMENT, ids),
  getDownloadPlanToken: (ids: readonly string[]): Suspend => askToken(ObjectType.PLAN, ids),

  /** Resolves when the download has begun, when the user has been told why not, or when he has left meanwhile. */
  async start(
    ask: () => Suspend,
    messageKey: string,
    failureKey = 'system.errorHttpParse',
    mayRepeat = true,
  ): Promise<void> {
    const token = CurrentUser.getToken();
    const isSameUser = sameUser();
    const { result, answer } = await settle(ask());
    if (!isSameUser()) return;
    if (result) return DownloadService.prepareDownloadContext(result, messageKey);
    const refusal = explainFailure(answer!, token);
    const isWorthRepeating = mayRepeat && (await awaitNewToken(answer!, token, isSameUser));
    if (!isSameUser()) return;
    if (isWorthRepeating) return DownloadService.start(ask, messageKey, failureKey, false);
    notify('error', refusal ?? failureKey);
  },

  /** `messageKey` names the text that offers the link if no window can be opened. */
  prepareDownloadContext({ response }: HttpResult<string>, messageKey: string): void {
    DownloadService.prepareDownloadContextByToken(readToken(response), messageKey);
  },

  prepareDownloadContextByToken(token: string, messageKey: string): void {
    ProjectHelper.prepareDownloadContext(`${AppConfig.server.nServiceUrl}/download/${token}`, messageKey);
  },
};
