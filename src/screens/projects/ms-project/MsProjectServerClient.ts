import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { sendWithNewToken } from '~/server/older/sendWithNewToken';

/** The server's connection to MS Project. */
export const MsProjectServerClient = {
  /**
   * Hands the changes of a project's schedule over to MS Project. The project's `pushedDate` tells when that is done.
   */
  async synchronize(projectId: string): Promise<void> {
    const url = `${AppConfig.server.serviceUrl}/msproject-server/project/${projectId}/synchronize`;
    await sendWithNewToken(() => AuthorizedHttp.post(url));
  },
};
