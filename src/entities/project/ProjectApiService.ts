import { BaseApiService } from '~/server/rest/BaseApiService';
import { MAY_BE_CREATED } from '~/server/rest/failures/RequestFailure';
import type { UploadOptions } from '~/server/rest/RestService';
import type { PlainItem } from '~/data/core/entity/PlainItem';

/** The server answers when it has read the whole schedule. */
const IMPORT_TIMEOUT_MS = 60_000;

export type ImportOptions = Pick<UploadOptions<Blob>, 'data' | 'onUploadProgress'>;

export class ProjectApiService extends BaseApiService<PlainItem> {
  importMpp(projectId: string, options: ImportOptions): Promise<unknown> {
    return this.import(`/msproject/file/${projectId}`, options);
  }

  importXml(projectId: string, options: ImportOptions): Promise<unknown> {
    return this.import(`/xml-project/${projectId}`, options);
  }

  cloneProjects(ids: readonly string[], withDocuments: boolean): Promise<unknown> {
    const options = { data: { ids, withDocuments }, timeoutErrorMessage: MAY_BE_CREATED };
    return this.restService.post(`${this.resourcePath}/copy`, options).asPromise();
  }

  private import(path: string, options: ImportOptions): Promise<unknown> {
    const limit = { timeout: IMPORT_TIMEOUT_MS, timeoutErrorMessage: MAY_BE_CREATED };
    return this.restService.upload(path, { ...options, ...limit }, 'post').asPromise();
  }
}
