import type { NewUpload } from '~/kernel/ports/addUpload';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { Uploader, type UploadSettings } from './Uploader';
import type { Upload, UploadEnd, UploadProcessor, UploadRequest, UploadRequestOptions } from './UploadProcessor';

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

  abstract checkData(upload: Upload): void;
  abstract preprocess(upload: Upload): Promise<void>;
  abstract request(upload: Upload, options: UploadRequestOptions): UploadRequest;
  abstract onRemove(upload: Upload, end: UploadEnd): void;
}
