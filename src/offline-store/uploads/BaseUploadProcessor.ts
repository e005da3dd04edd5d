import type { NewUpload } from '~/kernel/ports/addUpload';
import type { Uploadable } from '~/kernel/device/files/ObjectToUpload';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { Uploader, type UploadSettings } from './Uploader';
import type { UploadEnd, UploadItem, UploadProcessor, UploadRequest, UploadRequestOptions } from './UploadProcessor';

export abstract class BaseUploadProcessor implements UploadProcessor {
  constructor(readonly name: string) {}

  install(): void {
    Uploader.processor(this.name, this);
  }

  upload(entryId: string, data: NewUpload['data'], settings?: UploadSettings): void {
    Uploader.upload(this.name, entryId, data, settings);
  }

  getUploadHeaders(): Record<string, string> {
    return AuthorizedHttp.getHeaders();
  }

  abstract checkData(item: UploadItem, object: Uploadable): void;
  abstract preprocess(item: UploadItem): Promise<void>;
  abstract request(item: UploadItem, options: UploadRequestOptions): UploadRequest;
  abstract onRemove(item: UploadItem, end: UploadEnd): void;
}
